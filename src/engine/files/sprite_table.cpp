#include "engine/files/sprite_table.h"

#include <charconv>

namespace engine {
namespace {

constexpr size_t NUMBERS = 8;  // x, y, width, height, left, bottom, right, top

bool ReadNumbers(std::string_view text, std::array<int, NUMBERS>& numbers) {
    const char* at = text.data();
    const char* const end = at + text.size();
    for (int& number : numbers) {
        if (at == end || *at++ != ',') return false;
        const auto [next, failure] = std::from_chars(at, end, number);
        if (failure != std::errc() || number < 0) return false;
        at = next;
    }
    return at == end;
}

// Whether a piece of this length, starting there, ends within the whole.
bool Fits(int start, int length, int whole) {
    return length > 0 && start <= whole && length <= whole - start;
}

}  // namespace

std::string WriteSpriteTable(const std::vector<Sprite>& sprites) {
    std::string table;
    for (const Sprite& sprite : sprites) {
        const Edges& border = sprite.border;
        table += fmt::format("{},{},{},{},{},{},{},{},{}\n", sprite.name, sprite.x, sprite.y, sprite.width,
                             sprite.height, int(border.left), int(border.bottom), int(border.right),
                             int(border.top));
    }
    return table;
}

Result<std::vector<Sprite>> ReadSpriteTable(std::string_view table, int pictureWidth, int pictureHeight) {
    std::vector<Sprite> sprites;
    while (!table.empty()) {
        const std::string_view line = table.substr(0, table.find('\n'));
        table.remove_prefix(std::min(line.size() + 1, table.size()));
        const std::string_view name = line.substr(0, line.find(','));
        std::array<int, NUMBERS> numbers{};
        if (name.empty() || !ReadNumbers(line.substr(name.size()), numbers))
            return Error{fmt::format("its table of sprites is damaged after {} sprites", sprites.size())};

        const auto [x, y, width, height, left, bottom, right, top] = numbers;
        const bool isInside = Fits(x, width, pictureWidth) && Fits(y, height, pictureHeight);
        const bool isBorderInside =
            left <= width && right <= width - left && top <= height && bottom <= height - top;
        if (!isInside || !isBorderInside)
            return Error{fmt::format("sprite {} reaches beyond its picture", name)};
        sprites.push_back({std::string(name),
                           nullptr,
                           x,
                           y,
                           width,
                           height,
                           {float(left), float(bottom), float(right), float(top)}});
    }
    return sprites;
}

}  // namespace engine
