#pragma once
#include <filesystem>
#include <mutex>
#include <string>

#include "engine/base/result.h"
#include "packer/art/canvas.h"

namespace packer {

// Writes the few letters that belong into pictures, such as the rank on a medal; all other text is drawn by
// the game in the player's language.
class Lettering {
  public:
    // What `font` lacks a letter for is written in `wideFont`.
    Lettering(std::filesystem::path font, std::filesystem::path wideFont)
        : m_font(std::move(font)), m_wideFont(std::move(wideFont)) {}

    // The text in white, cut to its letters, whose height in capitals is `size` pixels.
    engine::Result<Canvas> Write(const std::string& text, int size) const;

  private:
    std::filesystem::path m_font;
    std::filesystem::path m_wideFont;
    mutable std::mutex m_lock;  // the font library serves one thread at a time
};

}  // namespace packer
