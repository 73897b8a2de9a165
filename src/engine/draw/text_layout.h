#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/font.h"
#include "engine/draw/picture.h"

namespace engine {

enum class TextAlignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

// Names in a text that stand for pictures: each takes the room of a square as high as the letters.
struct TextIcons {
    std::vector<std::string> names;
    float scale = 1;
    friend bool operator==(const TextIcons&, const TextIcons&) = default;
};

struct TextStyle {
    FontStyle font = FontStyle::Regular;
    float size = 28;
    Color color{255, 255, 255, 255};
    TextAlignment alignment = TextAlignment::UpperLeft;
    bool isRich = true;  // reads <color=#rrggbb>, <size=24>, <b> and <i>
    bool wraps = true;
    bool isBestFit = false;  // as large as fits, between the two sizes below
    float minSize = 10;
    float maxSize = 40;
    float lineSpacing = 1;
    float outline = 0;
    Color outlineColor{0, 0, 0, 255};
    Vec2 shadow;
    Color shadowColor{0, 0, 0, 128};
    TextIcons icons;

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A stretch of text in one look, or one icon.
struct TextRun {
    std::string text;
    float size = 0;  // 0 is the style's own size
    Color color;
    bool isBold = false;
    bool isItalic = false;
    int icon = -1;
};
// Reads the markup. Tags that aren't known or don't fit stay in the text as they are.
std::vector<TextRun> ReadRichText(std::string_view text, const TextStyle& style);
// For what a player wrote, when it stands within a text with markup: it is shown letter by letter.
std::string EscapeMarkup(std::string_view text);

// A text set in lines. Everything is in the unit of the style's sizes; y grows downwards from the box's top.
class TextLayout {
  public:
    struct Piece {
        int run = 0;
        std::string text;
        float x = 0;
        float width = 0;
    };
    struct Line {
        size_t start = 0;  // in the text without its markup, in bytes
        std::vector<Piece> pieces;
        float width = 0;
        float height = 0;
        float size = 0;  // of its largest letters
        float base = 0;  // from its top to where the letters stand
    };
    struct IconPlace {
        int icon = 0;
        Rect rect;
    };

    // Set into a box; a size of 0 or less leaves that direction free.
    TextLayout(std::string_view text, const TextStyle& style, Vec2 box);

    float GetSize() const { return m_size; }  // of the letters, which best fit may have changed
    Vec2 GetExtent() const { return m_extent; }
    const std::vector<Line>& GetLines() const { return m_lines; }
    std::vector<IconPlace> GetIconPlaces() const;
    // The upper left corner of a line, from the box's.
    Vec2 GetLineStart(size_t line) const;

    // All that the text covers, outline and shadow included; it may reach over the box.
    Rect GetInkRect() const;
    // Draws that part of it into a picture, `scale` pixels for each unit.
    Pixels Draw(float scale, const Rect& area) const;

    // The width that the text needs without wrapping, and the height it has in lines of a width.
    static float GetPreferredWidth(std::string_view text, const TextStyle& style);
    static float GetPreferredHeight(std::string_view text, const TextStyle& style, float width);

  private:
    struct Word;
    std::vector<Word> SplitWords() const;
    void SetLines(const std::vector<Word>& words, float size);
    bool Fits() const;
    float GetRunSize(const TextRun& run) const;
    void AddRun(TextRun run);
    void DrawLayer(Pixels& picture, float scale, Vec2 offset, int outline, std::optional<Color> color) const;

    TextStyle m_style;
    Vec2 m_box;
    std::vector<TextRun> m_runs;
    std::vector<Font*> m_fonts;  // of each run
    std::vector<Line> m_lines;
    Vec2 m_extent;
    float m_size = 0;
};

}  // namespace engine
