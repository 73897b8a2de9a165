#include "packer/looks.h"

#include <algorithm>
#include <regex>

#include "packer/csv_file.h"
#include "packer/faults.h"

namespace packer {
namespace {

constexpr std::string_view LOOK = " look=\"";

// Where the element ends whose inside `at` lies in.
size_t FindEnd(std::string_view page, size_t at) {
    char quote = 0;
    for (; at < page.size(); ++at) {
        const char letter = page[at];
        if (quote)
            quote = letter == quote ? 0 : quote;
        else if (letter == '"' || letter == '\'')
            quote = letter;
        else if (letter == '>')
            break;
    }
    return at;
}

// Those that the element doesn't have.
std::string GetMissing(const std::string& fields, const std::string& element) {
    static const std::regex FIELD(R"((\w+)='[^']*')");
    std::string missing;
    for (std::sregex_iterator field(fields.begin(), fields.end(), FIELD), end; field != end; ++field)
        if (element.find(' ' + field->str(1) + '=') == std::string::npos) missing += ' ' + field->str();
    return missing;
}

}  // namespace

Looks::Looks(const std::filesystem::path& table, Faults& faults) {
    if (!std::filesystem::exists(table)) return;
    const CsvFile file = CsvFile::Read(table, faults);
    file.CheckNames("look", faults);
    for (const CsvRow& row : file.GetRows()) m_fields[file.Get(row, "look")] = file.Get(row, "fields");
}

std::string Looks::Dress(const std::filesystem::path& file, std::string page, Faults& faults) const {
    for (size_t at = 0; (at = page.find(LOOK, at)) != std::string::npos;) {
        const size_t name = at + LOOK.size(), quote = std::min(page.find('"', name), page.size() - 1);
        const auto look = m_fields.find(page.substr(name, quote - name));
        const size_t begin = page.rfind('<', at);
        std::string fields;
        if (look != m_fields.end() && begin != std::string::npos)
            fields = GetMissing(look->second, page.substr(begin, FindEnd(page, at) - begin));
        else
            faults.Add(file, 1 + int(std::count(page.begin(), page.begin() + ptrdiff_t(at), '\n')),
                       "there is no look " + page.substr(name, quote - name));
        page.replace(at, quote + 1 - at, fields);
        at += fields.size();
    }
    return page;
}

}  // namespace packer
