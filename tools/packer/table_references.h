#pragma once
#include <map>
#include <set>
#include <string>

#include "packer/csv_file.h"

namespace packer {

class Faults;
class Packages;

// Checks that what the config tables name exists. `references` is a table of its own: what stands in `column`
// of `table` must be
//   a row of `target`, when that is a table. Nothing is referred to by 0 and below, and nothing is held
//   against a table that has no rows yet;
//   a packed picture or skeleton, when `target` is "sprite" or "figure";
// but only where the column `if` has the value `is`, when these two are filled in.
class TableReferences {
  public:
    // By the names of their rows.
    using Tables = std::map<std::string, CsvFile>;

    TableReferences(const Tables& tables, const Packages& packages, Faults& faults)
        : m_tables(tables), m_packages(packages), m_faults(faults) {}

    void Check(const CsvFile& references);

  private:
    struct Reference {
        const std::string &column, &target, &condition, &expected;
    };

    void CheckTable(const CsvFile& file, const Reference& reference);
    bool IsKnownTarget(const std::string& target) const;
    bool Exists(const std::string& target, const std::string& name);
    bool HasRow(const std::string& table, const std::string& id);

    const Tables& m_tables;
    const Packages& m_packages;
    Faults& m_faults;
    std::map<std::string, std::set<std::string>> m_ids;                   // of each table that was asked for
    std::map<std::pair<std::string, std::string>, bool> m_knownPictures;  // by target and name
};

}  // namespace packer
