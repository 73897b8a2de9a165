#include "packer/rounded_font.h"

#include <ft2build.h>
#include <hb.h>

#include <cmath>
#include <memory>
#include <span>
#include <vector>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace packer {
namespace {

constexpr int UNITS = 64;  // of the font library in one of the font

struct Fonts {
    explicit Fonts(const std::string& font) {
        FT_Init_FreeType(&library);
        FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(font.data()), FT_Long(font.size()), 0,
                           &face);
        // As many pixels as the font has units, so that nothing is lost.
        if (face) FT_Set_Char_Size(face, 0, face->units_per_EM * UNITS, 72, 72);
    }
    ~Fonts() { FT_Done_FreeType(library); }

    FT_Library library = nullptr;
    FT_Face face = nullptr;
};

// Writes an outline the way an OpenType file keeps it: numbers, each step from the last point, then what they
// are.
class Charstring {
  public:
    std::string Write(const FT_Outline& outline) {
        const FT_Outline_Funcs steps{
            .move_to = [](const FT_Vector* to, void* self) { return Add(self, {*to}, MOVE); },
            .line_to = [](const FT_Vector* to, void* self) { return Add(self, {*to}, LINE); },
            .conic_to = [](const FT_Vector* by, const FT_Vector* to,
                           void* self) { return static_cast<Charstring*>(self)->AddConic(*by, *to); },
            .cubic_to =
                [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* self) {
                    return Add(self, {*a, *b, *to}, CURVE);
                },
            .shift = 0,
            .delta = 0};
        FT_Outline_Decompose(const_cast<FT_Outline*>(&outline), &steps, this);
        return m_bytes + char(14);
    }

  private:
    static int Add(void* self, std::initializer_list<FT_Vector> points, char operation) {
        auto& out = *static_cast<Charstring*>(self);
        const FT_Vector end = *std::prev(points.end());
        if (operation != MOVE && out.IsNear(end)) return 0;  // the rounding leaves many a speck
        for (const FT_Vector& point : points) {
            const int x = Round(point.x), y = Round(point.y);
            out.AddNumber(x - out.m_x);
            out.AddNumber(y - out.m_y);
            out.m_x = x;
            out.m_y = y;
        }
        out.m_bytes += operation;
        return 0;
    }
    bool IsNear(const FT_Vector& point) const {
        return std::abs(Round(point.x) - m_x) + std::abs(Round(point.y) - m_y) <= SPECK;
    }
    int AddConic(const FT_Vector& by, const FT_Vector& to) {
        const FT_Vector from{m_x * UNITS, m_y * UNITS};
        const auto lean = [&by](const FT_Vector& end) {
            return FT_Vector{(end.x + 2 * by.x) / 3, (end.y + 2 * by.y) / 3};
        };
        return Add(this, {lean(from), lean(to), to}, CURVE);
    }
    static int Round(FT_Pos value) { return int(std::lround(double(value) / UNITS)); }

    void AddNumber(int value) {
        const int beyond = std::abs(value) - 108;
        if (beyond < 0) {
            m_bytes += char(value + 139);
        } else if (beyond < 1024) {
            m_bytes += char((value > 0 ? 247 : 251) + (beyond >> 8));
            m_bytes += char(beyond);
        } else {
            m_bytes += {char(28), char(value >> 8), char(value)};
        }
    }

    static constexpr char MOVE = 21, LINE = 5, CURVE = 8;
    static constexpr int SPECK = 2;

    std::string m_bytes;
    int m_x = 0, m_y = 0;
};

// What is thinner than twice the radius would vanish; nothing else changes but the corners.
std::string WriteRounded(FT_Face face, FT_UInt index, FT_Stroker stroker) {
    FT_Glyph glyph = nullptr;
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
        FT_Get_Glyph(face->glyph, &glyph))
        return {char(14)};
    for (const bool isInside : {true, false}) FT_Glyph_StrokeBorder(&glyph, stroker, isInside, true);
    const std::string written = Charstring().Write(reinterpret_cast<FT_OutlineGlyph>(glyph)->outline);
    FT_Done_Glyph(glyph);
    return written;
}

std::string WriteBig(size_t value) {
    return {char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
}

std::string WriteIndex(const std::vector<std::string>& entries) {
    std::string index = WriteBig(entries.size()).substr(2) + char(4), bytes;
    for (const std::string& entry : entries) {
        index += WriteBig(bytes.size() + 1);
        bytes += entry;
    }
    return index + WriteBig(bytes.size() + 1) + bytes;
}

// The table "CFF ": a few places, then the letters.
std::string WriteLetters(const std::vector<std::string>& letters) {
    const std::string header{1, 0, 4, 4}, none(2, '\0'), noWidth{char(139), 20};
    const std::string names = std::string{2, 0, 1} + WriteBig(letters.size() - 2).substr(2);
    const auto writeTop = [&](size_t namesAt) {
        const auto number = [](size_t value) { return char(29) + WriteBig(value); };
        const size_t widthAt = namesAt + names.size(), lettersAt = widthAt + noWidth.size();
        return header + WriteIndex({"Rounded"}) +
               WriteIndex({number(namesAt) + char(15) + number(lettersAt) + char(17) +
                           number(noWidth.size()) + number(widthAt) + char(18)}) +
               none + none;
    };
    return writeTop(writeTop(0).size()) + names + noWidth + WriteIndex(letters);
}

std::string ReplaceTable(const std::string& font, hb_tag_t replaced, const std::string& bytes) {
    using Face = std::unique_ptr<hb_face_t, decltype(&hb_face_destroy)>;
    using Blob = std::unique_ptr<hb_blob_t, decltype(&hb_blob_destroy)>;
    const auto lend = [](const std::string& text) {
        return Blob(
            hb_blob_create(text.data(), unsigned(text.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr),
            hb_blob_destroy);
    };
    const Face source(hb_face_create(lend(font).get(), 0), hb_face_destroy),
        built(hb_face_builder_create(), hb_face_destroy);
    hb_tag_t tags[64];
    unsigned count = std::size(tags);
    hb_face_get_table_tags(source.get(), 0, &count, tags);
    for (const hb_tag_t tag : std::span(tags, count)) {
        const Blob table =
            tag == replaced ? lend(bytes) : Blob(hb_face_reference_table(source.get(), tag), hb_blob_destroy);
        hb_face_builder_add_table(built.get(), tag, table.get());
    }
    const Blob whole(hb_face_reference_blob(built.get()), hb_blob_destroy);
    unsigned length = 0;
    const char* const data = hb_blob_get_data(whole.get(), &length);
    return {data, length};
}

}  // namespace

std::string RoundCorners(const std::string& font, int radius) {
    const Fonts fonts(font);
    if (!fonts.face || fonts.face->num_glyphs < 2) return "";
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(fonts.library, &stroker);
    FT_Stroker_Set(stroker, radius * fonts.face->units_per_EM * UNITS / 1000, FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    std::vector<std::string> letters;
    for (FT_Long i = 0; i < fonts.face->num_glyphs; ++i)
        letters.push_back(WriteRounded(fonts.face, FT_UInt(i), stroker));
    FT_Stroker_Done(stroker);
    return ReplaceTable(font, HB_TAG('C', 'F', 'F', ' '), WriteLetters(letters));
}

}  // namespace packer
