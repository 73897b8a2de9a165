#pragma once
#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

namespace packer {

// Collects what is wrong with the files that people edit, so that one run of the packer names every fault
// with its file and line, the way a compiler does. May be filled from several threads.
class Faults {
  public:
    void Add(const std::filesystem::path& file, int line, std::string_view message);
    // One that is written out already as "file:line: message".
    void AddLine(std::string_view fault);
    bool IsEmpty() const;
    // Ordered by file and line: "content/art/ab_ui/gears_sheets.csv:12: there is no colour salmon".
    std::vector<std::string> List() const;

  private:
    struct Fault {
        std::string file;
        int line = 0;
        std::string message;
        friend auto operator<=>(const Fault&, const Fault&) = default;
    };
    mutable std::mutex m_lock;
    std::vector<Fault> m_faults;
};

}  // namespace packer
