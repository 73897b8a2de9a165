#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace packer {

class Faults;

// Fields that many elements of page templates share, written once in content/pages/looks.csv: an element that
// says look="title" gets those of that row, except for what it says itself.
class Looks {
  public:
    Looks(const std::filesystem::path& table, Faults& faults);

    // The page with every look written out, line for line as it was.
    std::string Dress(const std::filesystem::path& file, std::string page, Faults& faults) const;

  private:
    std::map<std::string, std::string, std::less<>> m_fields;
};

}  // namespace packer
