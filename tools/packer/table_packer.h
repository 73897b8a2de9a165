#pragma once
#include <filesystem>
#include <string>

namespace packer {

class CsvFile;
class Faults;
class Packages;

// Packs the config tables of content/tables: one file for each, named after the message of its rows, such as
// PBHeroConfig.csv. The first row names the message's fields; a column that is left out is empty. A cell
// holds
//   a number, true or false, or a text;
//   a list, its values with | between them: 10|20|30;
//   a map, whose values have their keys before them: 5=100|7=20.
// references.csv says what the columns may name; see table_references.h. Call it when all pictures are
// packed.
void PackTables(const std::filesystem::path& folder, Packages& packages, Faults& faults);

// One table's bytes. `rowName` is the message of its rows.
std::string PackTable(const CsvFile& file, const std::string& rowName, Faults& faults);

}  // namespace packer
