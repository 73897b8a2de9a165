#include "packer/art/palette.h"

#include "engine/base/hex_color.h"
#include "packer/csv_file.h"
#include "packer/faults.h"

namespace packer {

using engine::Error;
using engine::Result;

Result<Paint> ParsePaint(std::string_view text) {
    const std::optional<engine::Color> color = engine::ReadHexColor(text);
    if (!color) return Error{fmt::format("\"{}\" is no colour such as #ffcc00", text)};
    const auto part = [](uint8_t value) { return float(value) / 255; };
    return Paint{part(color->r), part(color->g), part(color->b), part(color->a)};
}

Palette Palette::Read(const CsvFile& file, Faults& faults) {
    file.CheckNames("colour", faults);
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
