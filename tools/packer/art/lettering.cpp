#include "packer/art/lettering.h"

#include <SDL_ttf.h>
#include <unicode/unistr.h>

namespace packer {
namespace {

// The part of the canvas that anything is painted on.
Canvas Trim(const Canvas& canvas) {
    int left = canvas.GetWidth(), top = canvas.GetHeight(), right = 0, bottom = 0;
    for (int y = 0; y < canvas.GetHeight(); ++y) {
        for (int x = 0; x < canvas.GetWidth(); ++x) {
            if (canvas.GetAlpha(x, y) <= 0) continue;
            left = std::min(left, x);
            top = std::min(top, y);
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    }
    Canvas trimmed(std::max(right - left, 1), std::max(bottom - top, 1));
    trimmed.Draw(canvas, -left, -top);
    return trimmed;
}

using FontPtr = std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)>;

FontPtr OpenFont(const std::filesystem::path& file, int size) {
    return {TTF_OpenFont(file.c_str(), size), TTF_CloseFont};
}

bool HasLetters(TTF_Font* font, const std::string& text) {
    const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
    for (int at = 0; at < letters.length(); at = letters.moveIndex32(at, 1))
        if (!TTF_GlyphIsProvided32(font, uint32_t(letters.char32At(at)))) return false;
    return true;
}

}  // namespace

engine::Result<Canvas> Lettering::Write(const std::string& text, int size) const {
    constexpr float CAPITALS = 0.62f;  // of the font's own size
    const std::lock_guard guard(m_lock);
    if (!TTF_WasInit()) TTF_Init();
    const int fontSize = int(float(size) / CAPITALS);
    FontPtr font = OpenFont(m_font, fontSize);
    if (font && !HasLetters(font.get(), text)) font = OpenFont(m_wideFont, fontSize);
    if (!font) return engine::Error{"the fonts cannot be read"};
    SDL_Surface* const written = TTF_RenderUTF8_Blended(font.get(), text.c_str(), {255, 255, 255, 255});
    if (!written) return engine::Error{fmt::format("\"{}\" cannot be written", text)};
    return Trim(TakeCanvas(written));
}

}  // namespace packer
