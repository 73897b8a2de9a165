#pragma once
#include <chrono>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

std::string ReadWhole(const std::filesystem::path& file);
// Every file below the folder, in the order of their paths.
std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder,
                                             std::string_view extension = "");

// Runs the jobs side by side on all cores and returns when the last is done.
void RunAll(const std::vector<std::function<void()>>& jobs);

// Keeps what was costly to make, so that the next run makes only what has changed. Whatever is made goes by a
// key: the text of all that it was made from.
class Cache {
  public:
    explicit Cache(std::filesystem::path folder);

    // What was made from the same key before, or else what `make` gives now; an empty result isn't kept.
    std::string GetOrMake(std::string_view key, const std::function<std::string()>& make);
    // Removes what nobody has asked for that long, here or in another run that shares the folder.
    void RemoveUnused(std::chrono::hours after) const;

  private:
    std::string ReadOrMake(const std::string& name, const std::function<std::string()>& make) const;

    std::filesystem::path m_folder;
    std::mutex m_lock;
    // By the name of their file. Whoever asks for what another thread is making waits for it.
    std::map<std::string, std::shared_future<std::string>> m_used;
};

}  // namespace packer
