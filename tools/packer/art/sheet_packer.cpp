#include "packer/art/sheet_packer.h"

#include <numeric>
#include <set>
#include <sstream>

#include "packer/art/drawing.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/work.h"

namespace packer {
namespace {

constexpr int GAP = 2;  // between neighbours, so that no edge takes colour from the next sprite
constexpr int MAX_SIDE = 4096;

struct Entry {
    engine::Sprite sprite;
    std::string drawing;
    std::filesystem::path file;
    int line = 0;
};

struct Sheet {
    std::vector<Entry> entries;
    int width = 0;
    int height = 0;
};

// The row's sprite, or none when its numbers make no sense.
std::optional<engine::Sprite> ReadSprite(const CsvFile& file, const CsvRow& row, Faults& faults) {
    engine::Sprite sprite;
    sprite.name = file.Get(row, "sprite");
    const auto refuse = [&](std::string_view reason) {
        faults.Add(file.GetPath(), row.line, fmt::format("sprite \"{}\": {}", sprite.name, reason));
        return std::nullopt;
    };
    if (sprite.name.empty() || sprite.name.find(',') != std::string::npos)
        return refuse("a name without commas is needed");
    sprite.width = int(ParseNumber(file.Get(row, "width")).value_or(0));
    sprite.height = int(ParseNumber(file.Get(row, "height")).value_or(0));
    if (std::min(sprite.width, sprite.height) < 1 ||
        std::max(sprite.width, sprite.height) > MAX_SIDE - 2 * GAP)
        return refuse("width and height must be numbers of pixels that fit a sheet");

    std::istringstream border(file.Get(row, "border"));
    std::vector<float> edges{std::istream_iterator<float>(border), {}};
    if (edges.size() == 1) edges.resize(4, edges[0]);
    if (edges.empty()) edges.resize(4);
    if (!border.eof() || edges.size() != 4)
        return refuse("the border is one number, or left bottom right top");
    sprite.border = {edges[0], edges[1], edges[2], edges[3]};
    const bool fits = *std::min_element(edges.begin(), edges.end()) >= 0 &&
                      edges[0] + edges[2] <= float(sprite.width) &&
                      edges[1] + edges[3] <= float(sprite.height);
    if (!fits) return refuse("the border is larger than the sprite");
    return sprite;
}

// The sheets of all tables by their path, such as "ab_ui/gear_sheets.png".
std::map<std::string, Sheet> ReadSheets(const std::filesystem::path& art, Faults& faults) {
    std::map<std::string, Sheet> sheets;
    for (const std::filesystem::path& path : ListFiles(art, ".csv")) {
        if (path.parent_path() == art) continue;  // palette and frames
        const CsvFile file = CsvFile::Read(path, faults);
        const std::string folder = path.parent_path().lexically_relative(art).generic_string();
        for (const CsvRow& row : file.GetRows()) {
            const std::string& other = file.Get(row, "sheet");
            Sheet& sheet =
                sheets[fmt::format("{}/{}.png", folder, other.empty() ? path.stem().string() : other)];
            const auto sprite = ReadSprite(file, row, faults);
            if (!sprite) continue;
            const auto isSame = [&](const Entry& entry) { return entry.sprite.name == sprite->name; };
            if (std::any_of(sheet.entries.begin(), sheet.entries.end(), isSame))
                faults.Add(path, row.line,
                           fmt::format("the sheet has a sprite \"{}\" already", sprite->name));
            else
                sheet.entries.push_back({*sprite, file.Get(row, "drawing"), path, row.line});
        }
    }
    return sheets;
}

// Finds a place for every sprite: rows of falling height on a sheet that is about as wide as high.
void Arrange(Sheet& sheet) {
    std::vector<engine::Sprite*> order;
    int area = 0, widest = 0;
    for (Entry& entry : sheet.entries) {
        order.push_back(&entry.sprite);
        area += (entry.sprite.width + GAP) * (entry.sprite.height + GAP);
        widest = std::max(widest, entry.sprite.width + GAP);
    }
    std::stable_sort(order.begin(), order.end(),
                     [](const auto* a, const auto* b) { return a->height > b->height; });
    const int limit = std::max(widest, int(std::sqrt(float(area)) * 1.1f));
    int x = 0, y = 0, rowHeight = 0;
    for (engine::Sprite* sprite : order) {
        if (x + sprite->width + GAP > limit) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        sprite->x = x;
        sprite->y = y;
        x += sprite->width + GAP;
        rowHeight = std::max(rowHeight, sprite->height + GAP);
        sheet.width = std::max(sheet.width, x);
        sheet.height = y + rowHeight;
    }
}

// The PNG file of the sheet's picture; empty when a drawing is at fault.
std::string DrawSheet(const Sheet& sheet, const ArtKit& kit, Faults& faults) {
    Canvas canvas(sheet.width, sheet.height);
    bool isWhole = true;
    for (const Entry& entry : sheet.entries) {
        const engine::Sprite& sprite = entry.sprite;
        const engine::Result<Canvas> drawn = Draw(kit, entry.drawing, sprite.width, sprite.height);
        if (drawn) {
            canvas.Draw(*drawn, sprite.x, sprite.y);
        } else {
            faults.Add(entry.file, entry.line,
                       fmt::format("sprite \"{}\": {}", sprite.name, drawn.GetError().message));
            isWhole = false;
        }
    }
    return isWhole ? EncodePng(canvas.ToPixels()) : "";
}

void PackSheet(const std::string& path, const Sheet& sheet, const ArtKit& kit, const std::string& kitKey,
               Cache& cache, Packages& packages, Faults& faults) {
    std::string key = kitKey;
    std::vector<engine::Sprite> sprites;
    for (const Entry& entry : sheet.entries) {
        const engine::Sprite& sprite = entry.sprite;
        key +=
            fmt::format("{} {} {} {} {}\n", sprite.x, sprite.y, sprite.width, sprite.height, entry.drawing);
        sprites.push_back(sprite);
    }
    packages.AddSheet(path, cache.GetOrMake(key, [&] { return DrawSheet(sheet, kit, faults); }),
                      std::move(sprites));
}

}  // namespace

std::vector<std::function<void()>> PackSheets(const std::filesystem::path& art, const ArtKit& kit,
                                              const std::string& kitKey, Cache& cache, Packages& packages,
                                              Faults& faults) {
    std::vector<std::function<void()>> jobs;
    for (auto& [path, sheet] : ReadSheets(art, faults)) {
        if (sheet.entries.empty()) continue;
        Arrange(sheet);
        if (std::max(sheet.width, sheet.height) > 2 * MAX_SIDE) {
            faults.Add(sheet.entries[0].file, 1, "the sheet is too large; spread its sprites over two");
            continue;
        }
        jobs.push_back([&, path = path, sheet = std::move(sheet)] {
            PackSheet(path, sheet, kit, kitKey, cache, packages, faults);
        });
    }
    return jobs;
}

}  // namespace packer
