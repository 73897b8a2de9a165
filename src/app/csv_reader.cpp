/*
 * Cuts a text table into rows and fields in one pass. A position ties the calls together: the row
 * loop hands it to the line parser, which moves it past the line end where it stops, so the loop
 * gets ahead with each call. The parser in turn hands the start of the current field to the token
 * function, which moves it past the comma.
 */
#include "app/csv_reader.h"

namespace game {
namespace {

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (size_t i = text.find(from); i != std::string::npos; i = text.find(from, i + to.size())) {
        text.replace(i, from.size(), to);
    }
}

}  // namespace

std::vector<CsvReader::Row> CsvReader::ReadCSV(std::string_view text) {
    std::vector<Row> rows;
    for (size_t i = 0; i < text.size();) rows.push_back(ParseCSVline(text, i));
    return rows;
}

CsvReader::Row CsvReader::ParseCSVline(std::string_view line, size_t& iStart) {
    const auto isQuote = [line](size_t i) { return i < line.size() && line[i] == '"'; };
    Row row;
    bool isQuoted = false;
    size_t wordStart = iStart;
    for (size_t i = iStart; i < line.size(); ++i) {
        // Within quotation marks, commas and line ends are plain text. For "a"",b" the doubled
        // mark is skipped as a pair and the field stays open, so the result is a",b as one field.
        if (isQuoted) {
            if (!isQuote(i)) continue;
            if (!isQuote(i + 1)) {
                isQuoted = false;
            } else if (isQuote(i + 2)) {  // a doubled one, then the closing one
                isQuoted = false;
                i += 2;
            } else {
                ++i;
            }
        } else if (line[i] == '\n') {
            AddCSVtoken(row, line, i, wordStart);
            iStart = i + 1;
            return row;
        } else if (line[i] == ',' && !(i > 1 && line[i - 1] == '\\')) {
            AddCSVtoken(row, line, i, wordStart);
        } else if (line[i] == '"') {
            isQuoted = true;
        }
    }
    if (wordStart < line.size()) AddCSVtoken(row, line, line.size(), wordStart);
    iStart = line.size();
    return row;
}

void CsvReader::AddCSVtoken(Row& list, std::string_view line, size_t iEnd, size_t& iWordStart) {
    std::string field(line.substr(iWordStart, iEnd - iWordStart));
    iWordStart = iEnd + 1;
    // Goes on behind the inserted text, so four marks in a row become two, not one.
    ReplaceAll(field, "\"\"", "\"");
    ReplaceAll(field, "\\,", ",");
    if (field.size() > 1 && field.front() == '"' && field.back() == '"')
        field = field.substr(1, field.size() - 2);
    list.push_back(std::move(field));
}

}  // namespace game
