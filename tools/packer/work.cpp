#include "packer/work.h"

#include <atomic>
#include <thread>

#include "app/file_util.h"
#include "engine/base/log.h"
#include "engine/files/whole_file.h"

namespace packer {

std::string ReadWhole(const std::filesystem::path& file) {
    const engine::Result<std::string> bytes = engine::ReadFile(file);
    return bytes ? *bytes : "";
}

std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder,
                                             std::string_view extension) {
    std::vector<std::filesystem::path> files;
    std::error_code none;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, none))
        if (entry.is_regular_file() && (extension.empty() || entry.path().extension() == extension))
            files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

void RunAll(const std::vector<std::function<void()>>& jobs) {
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers;
    const size_t count = std::min<size_t>(std::max(std::thread::hardware_concurrency(), 1u), jobs.size());
    for (size_t i = 0; i < count; ++i) {
        workers.emplace_back([&] {
            for (size_t job = next++; job < jobs.size(); job = next++) jobs[job]();
        });
    }
}

Cache::Cache(std::filesystem::path folder) : m_folder(std::move(folder)) {
    std::filesystem::create_directories(m_folder);
}

std::string Cache::GetOrMake(std::string_view key, const std::function<std::string()>& make) {
    const std::string name = game::HashUtil::CalculateMD5OfText(key);
    std::promise<std::string> promise;
    std::shared_future<std::string> made;
    bool isFirst = false;
    {
        const std::lock_guard guard(m_lock);
        const auto [used, isNew] = m_used.try_emplace(name);
        if (isNew) used->second = promise.get_future().share();
        made = used->second;
        isFirst = isNew;
    }
    if (isFirst) promise.set_value(ReadOrMake(name, make));
    return made.get();
}

std::string Cache::ReadOrMake(const std::string& name, const std::function<std::string()>& make) const {
    const std::filesystem::path file = m_folder / name;
    if (std::string known = ReadWhole(file); !known.empty()) {
        std::error_code ignored;
        std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now(), ignored);
        return known;
    }
    std::string made = make();
    if (made.empty()) return made;
    // What can't be kept is made again the next time.
    if (const auto kept = engine::WriteFile(file, made); !kept) engine::LogWarning(kept.GetError().message);
    return made;
}

void Cache::RemoveUnused(std::chrono::hours after) const {
    const auto now = std::filesystem::file_time_type::clock::now();
    std::error_code gone;  // another checkout may remove it as well
    for (const std::filesystem::path& file : ListFiles(m_folder))
        if (!m_used.contains(file.filename().string()) &&
            now - std::filesystem::last_write_time(file, gone) >= after)
            std::filesystem::remove(file, gone);
}

}  // namespace packer
