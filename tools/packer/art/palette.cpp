#include "packer/art/palette.h"

#include <charconv>

#include "packer/csv_file.h"
#include "packer/faults.h"

namespace packer {

using engine::Error;
using engine::Result;

Result<Paint> ParsePaint(std::string_view text) {
    uint32_t value = 0;
    const bool hasLength = text.size() == 7 || text.size() == 9;
    const char* const end = text.data() + text.size();
    if (!hasLength || text[0] != '#' || std::from_chars(text.data() + 1, end, value, 16).ptr != end)
        return Error{fmt::format("\"{}\" is no colour such as #ffcc00", text)};
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto part = [value](int shift) { return float(value >> shift & 0xff) / 255; };
    return Paint{part(24), part(16), part(8), part(0)};
}

Palette Palette::Read(const CsvFile& file, Faults& faults) {
    Palette palette;
    for (const CsvRow& row : file.GetRows()) {
        const auto paint = [&](std::string_view column) {
            const Result<Paint> parsed = ParsePaint(file.Get(row, column));
            if (!parsed) faults.Add(file.GetPath(), row.line, parsed.GetError().message);
            return parsed ? *parsed : Paint{};
        };
        palette.m_tones[file.Get(row, "colour")] = {paint("light"), paint("base"), paint("shade"),
                                                    paint("line")};
    }
    return palette;
}

Result<Tone> Palette::Find(std::string_view name) const {
    const auto found = m_tones.find(name);
    if (found == m_tones.end()) return Error{fmt::format("there is no colour \"{}\" in the palette", name)};
    return found->second;
}

}  // namespace packer
