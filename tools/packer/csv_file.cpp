#include "packer/csv_file.h"

#include <set>

#include "engine/base/text_values.h"
#include "engine/files/whole_file.h"
#include "packer/faults.h"

namespace packer {
namespace {

// Walks through the text row by row.
class CsvReader {
  public:
    explicit CsvReader(std::string_view text) : m_text(text) {
        if (m_text.starts_with("\xef\xbb\xbf")) m_at = 3;  // the mark that some editors put first
    }

    // The next row, without cells when the text has ended.
    CsvRow Next() {
        while (m_at < m_text.size() && (Peek() == '\n' || Peek() == '\r' || Peek() == '#')) SkipLine();
        CsvRow row{m_line, {}};
        if (m_at == m_text.size()) return row;
        do row.cells.push_back(NextCell());
        while (Take(','));
        SkipLine();
        return row;
    }

    // The line on which quotation marks were opened and never closed, or 0.
    int GetOpenQuoteLine() const { return m_openQuoteLine; }

  private:
    char Peek() const { return m_at < m_text.size() ? m_text[m_at] : '\n'; }

    bool Take(char expected) {
        if (m_at == m_text.size() || m_text[m_at] != expected) return false;
        ++m_at;
        return true;
    }

    void SkipLine() {
        m_at = std::min(m_text.find('\n', m_at), m_text.size());
        if (Take('\n')) ++m_line;
    }

    std::string NextCell() {
        const std::string quoted = Take('"') ? QuotedCell() : "";
        const size_t start = m_at;
        while (Peek() != ',' && Peek() != '\n') ++m_at;
        size_t end = m_at;
        if (end > start && m_text[end - 1] == '\r') --end;
        return quoted + std::string(m_text.substr(start, end - start));
    }

    std::string QuotedCell() {
        const int firstLine = m_line;
        std::string cell;
        while (m_at < m_text.size()) {
            const char letter = m_text[m_at++];
            if (letter == '"' && !Take('"')) return cell;
            if (letter == '\n') ++m_line;
            cell += letter;
        }
        m_openQuoteLine = firstLine;
        return cell;
    }

    std::string_view m_text;
    size_t m_at = 0;
    int m_line = 1;
    int m_openQuoteLine = 0;
};

}  // namespace

CsvFile CsvFile::Read(const std::filesystem::path& path, Faults& faults) {
    const engine::Result<std::string> text = engine::ReadFile(path);
    if (!text) faults.Add(path, 1, "the file cannot be read");
    return Parse(path, text ? *text : "", faults);
}

CsvFile CsvFile::Parse(const std::filesystem::path& path, std::string_view text, Faults& faults) {
    CsvFile file;
    file.m_path = path;
    CsvReader reader(text);
    file.m_columns = reader.Next().cells;
    for (CsvRow row = reader.Next(); !row.cells.empty(); row = reader.Next()) {
        if (row.cells.size() > file.m_columns.size())
            faults.Add(path, row.line,
                       fmt::format("{} cells, but {} columns", row.cells.size(), file.m_columns.size()));
        row.cells.resize(file.m_columns.size());
        file.m_rows.push_back(std::move(row));
    }
    if (reader.GetOpenQuoteLine() > 0)
        faults.Add(path, reader.GetOpenQuoteLine(), "a quotation mark is opened and never closed");
    return file;
}

const std::string& CsvFile::Get(const CsvRow& row, std::string_view column) const {
    static const std::string NONE;
    const auto found = std::find(m_columns.begin(), m_columns.end(), column);
    return found == m_columns.end() ? NONE : row.cells[size_t(found - m_columns.begin())];
}

float CsvFile::GetNumber(const CsvRow& row, std::string_view column, Faults& faults, float fallback) const {
    const std::string& text = Get(row, column);
    if (text.empty()) return fallback;
    const auto number = engine::ReadNumber<float>(text);
    if (!number) faults.Add(m_path, row.line, fmt::format("{} is no number: \"{}\"", column, text));
    return number.value_or(fallback);
}

void CsvFile::CheckNames(std::string_view column, Faults& faults) const {
    std::set<std::string_view> names;
    for (const CsvRow& row : m_rows) {
        const std::string& name = Get(row, column);
        if (!names.insert(name).second)
            faults.Add(m_path, row.line, fmt::format("a second {} \"{}\"", column, name));
    }
}

}  // namespace packer
