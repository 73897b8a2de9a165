#include "engine/draw/font.h"

#include <SDL_ttf.h>
#include <unicode/uchar.h>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/files/whole_file.h"

namespace engine {
namespace {

// Widths grow evenly with the size, so they are all measured with one large font.
constexpr int MEASURING_SIZE = 100;
constexpr size_t MAX_KNOWN_WIDTHS = 20'000;

struct Library {
    Library() { TTF_Init(); }
};

char32_t NextLetter(std::string_view text, size_t& at) {
    const auto byte = [&](size_t index) { return index < text.size() ? uint8_t(text[index]) : uint8_t(0); };
    const uint8_t first = byte(at);
    const int more = first < 0x80 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    char32_t letter = more == 0 ? first : first & (0x3F >> more);
    for (int i = 1; i <= more; ++i) letter = letter << 6 | (byte(at + size_t(i)) & 0x3F);
    at += size_t(more) + 1;
    return letter;
}

// Accents that follow their letter, and what isn't drawn at all.
bool StaysWithItsNeighbour(char32_t letter) {
    return u_hasBinaryProperty(UChar32(letter), UCHAR_GRAPHEME_EXTEND) ||
           u_hasBinaryProperty(UChar32(letter), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

std::string ReadFont(const std::string& file) {
    const auto path = Device::Current().facts.builtInFolder / "Resources" / "Fonts" / file;
    const Result<std::string> bytes = ReadFile(path);
    if (!bytes) LogError(fmt::format("the font {} is missing", file));
    return bytes ? *bytes : "";
}

Font* GetFont(const char* file) {
    // By full path: a test may bring a resource store of its own.
    static std::unordered_map<std::string, std::unique_ptr<Font>> s_fonts;
    auto& font = s_fonts[Device::Current().facts.builtInFolder.native() + file];
    if (!font) font = std::make_unique<Font>(ReadFont(file));
    return font.get();
}

}  // namespace

Font::~Font() {
    for (const auto& [size, font] : m_sized)
        if (font) TTF_CloseFont(font);
}

_TTF_Font* Font::GetSized(int pixels, int outline) {
    static const Library s_library;
    const auto [found, isNew] = m_sized.try_emplace({std::max(pixels, 1), outline}, nullptr);
    if (!isNew) return found->second;
    SDL_RWops* bytes = SDL_RWFromConstMem(m_file.data(), int(m_file.size()));
    TTF_Font* font = m_file.empty() ? nullptr : TTF_OpenFontRW(bytes, 1, std::max(pixels, 1));
    if (font) {
        TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
        if (outline > 0) TTF_SetFontOutline(font, outline);
    }
    return found->second = font;
}

bool Font::HasLetter(char32_t letter) {
    _TTF_Font* font = GetSized(MEASURING_SIZE);
    return font && TTF_GlyphIsProvided32(font, letter);
}

float Font::GetWidth(const std::string& text) {
    if (text.empty()) return 0;
    if (const auto known = m_widths.find(text); known != m_widths.end()) return known->second;
    int width = 0;
    if (_TTF_Font* font = GetSized(MEASURING_SIZE)) TTF_SizeUTF8(font, text.c_str(), &width, nullptr);
    if (m_widths.size() > MAX_KNOWN_WIDTHS) m_widths.clear();
    return m_widths[text] = float(width) / MEASURING_SIZE;
}

float Font::GetAscent() {
    _TTF_Font* font = GetSized(MEASURING_SIZE);
    return font ? float(TTF_FontAscent(font)) / MEASURING_SIZE : 0;
}

Font* Fonts::Get(FontStyle style) { return GetFont(style == FontStyle::Bold ? "Bold.ttf" : "Regular.ttf"); }

std::vector<Fonts::Stretch> Fonts::Split(FontStyle style, std::string_view text) {
    Font* const plain = Get(style);
    Font* wide = nullptr;  // a large file, which most texts don't need
    std::vector<Stretch> stretches{{plain, 0}};
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const char32_t letter = NextLetter(text, at);
        Font* font = stretches.back().font;
        const bool isNeutral = letter <= ' ' || (letter > 0x7E && StaysWithItsNeighbour(letter));
        if (!isNeutral) {
            const bool isPlain = letter <= 0x7E || plain->HasLetter(letter);
            if (!isPlain && !wide)
                wide = GetFont(style == FontStyle::Bold ? "BoldWide.otf" : "RegularWide.otf");
            font = isPlain ? plain : wide;
        }
        if (font != stretches.back().font) stretches.push_back({font, 0});
        stretches.back().length += std::min(at, text.size()) - start;
    }
    if (stretches.front().length == 0 && stretches.size() > 1) stretches.erase(stretches.begin());
    return stretches;
}

}  // namespace engine
