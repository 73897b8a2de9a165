#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

class Faults;

struct CsvRow {
    int line = 0;  // where it begins in the file, counted from 1
    std::vector<std::string> cells;
};

// A table that a person edits: comma-separated, with the columns' names in its first row. A cell in quotation
// marks may hold commas, line ends and doubled quotation marks. Empty lines and lines that begin with # are
// left out. Every row has as many cells as there are columns; one with more is a fault.
class CsvFile {
  public:
    static CsvFile Read(const std::filesystem::path& path, Faults& faults);
    static CsvFile Parse(const std::filesystem::path& path, std::string_view text, Faults& faults);

    const std::filesystem::path& GetPath() const { return m_path; }
    const std::vector<std::string>& GetColumns() const { return m_columns; }
    const std::vector<CsvRow>& GetRows() const { return m_rows; }
    // The cell's text, empty when the file has no such column.
    const std::string& Get(const CsvRow& row, std::string_view column) const;
    // The cell as a number, `fallback` when it is empty. Anything else in it is a fault.
    float GetNumber(const CsvRow& row, std::string_view column, Faults& faults, float fallback = 0) const;
    // A name that stands twice in the column is a fault: the later row would quietly replace the first.
    void CheckNames(std::string_view column, Faults& faults) const;

  private:
    std::filesystem::path m_path;
    std::vector<std::string> m_columns;
    std::vector<CsvRow> m_rows;
};

}  // namespace packer
