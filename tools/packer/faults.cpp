#include "packer/faults.h"

namespace packer {

void Faults::Add(const std::filesystem::path& file, int line, std::string_view message) {
    const std::lock_guard guard(m_lock);
    m_faults.push_back({file.string(), line, std::string(message)});
}

bool Faults::IsEmpty() const {
    const std::lock_guard guard(m_lock);
    return m_faults.empty();
}

std::vector<std::string> Faults::List() const {
    const std::lock_guard guard(m_lock);
    std::vector<Fault> sorted = m_faults;
    std::sort(sorted.begin(), sorted.end());
    std::vector<std::string> lines;
    for (const Fault& fault : sorted)
        lines.push_back(fmt::format("{}:{}: {}", fault.file, fault.line, fault.message));
    return lines;
}

}  // namespace packer
