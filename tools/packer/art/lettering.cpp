#include "packer/art/lettering.h"

#include <SDL_ttf.h>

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

}  // namespace

engine::Result<Canvas> Lettering::Write(const std::string& text, int size) const {
    constexpr float CAPITALS = 0.62f;  // of the font's own size
    const std::lock_guard guard(m_lock);
    if (!TTF_WasInit()) TTF_Init();
    TTF_Font* const font = TTF_OpenFont(m_font.c_str(), int(float(size) / CAPITALS));
    if (!font) return engine::Error{fmt::format("the font {} cannot be read", m_font.string())};
    SDL_Surface* const written = TTF_RenderUTF8_Blended(font, text.c_str(), {255, 255, 255, 255});
    TTF_CloseFont(font);
    if (!written) return engine::Error{fmt::format("\"{}\" cannot be written", text)};
    return Trim(TakeCanvas(written));
}

}  // namespace packer
