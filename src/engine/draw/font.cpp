#include "engine/draw/font.h"

#include <SDL_ttf.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <cmath>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/files/whole_file.h"

namespace engine {
namespace {

// Widths grow evenly with the size, so they are all measured with one large font.
constexpr int MEASURING_SIZE = 100;
constexpr int STEPS_A_PIXEL = 8;  // as finely as sizes are told apart
constexpr size_t MAX_KNOWN_WIDTHS = 20'000;

struct Library {
    Library() { TTF_Init(); }
};

// Accents that follow their letter, and what isn't drawn at all.
bool StaysWithItsNeighbour(UChar32 letter) {
    return u_hasBinaryProperty(letter, UCHAR_GRAPHEME_EXTEND) ||
           u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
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

_TTF_Font* Font::GetSized(float pixels, int outline) {
    static const Library s_library;
    const int steps = std::max(int(std::lround(pixels * STEPS_A_PIXEL)), STEPS_A_PIXEL);
    const auto [found, isNew] = m_sized.try_emplace({steps, outline}, nullptr);
    if (!isNew) return found->second;
    SDL_RWops* bytes = SDL_RWFromConstMem(m_file.data(), int(m_file.size()));
    // The library takes whole points only: one point, which is a pixel at 72 to the inch, grows by the inch.
    const auto inch = unsigned(steps * 72 / STEPS_A_PIXEL);
    TTF_Font* font = m_file.empty() ? nullptr : TTF_OpenFontDPIRW(bytes, 1, 1, inch, inch);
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
    const int size = int(text.size());
    for (int start = 0, at = 0; at < size; start = at) {
        UChar32 letter = 0;  // negative where the text is damaged
        U8_NEXT(text.data(), at, size, letter);
        Font* font = stretches.back().font;
        const bool isNeutral = letter <= ' ' || (letter > 0x7E && StaysWithItsNeighbour(letter));
        if (!isNeutral) {
            const bool isPlain = letter <= 0x7E || plain->HasLetter(char32_t(letter));
            if (!isPlain && !wide)
                wide = GetFont(style == FontStyle::Bold ? "BoldWide.otf" : "RegularWide.otf");
            font = isPlain ? plain : wide;
        }
        if (font != stretches.back().font) stretches.push_back({font, 0});
        stretches.back().length += size_t(at - start);
    }
    if (stretches.front().length == 0 && stretches.size() > 1) stretches.erase(stretches.begin());
    return stretches;
}

}  // namespace engine
