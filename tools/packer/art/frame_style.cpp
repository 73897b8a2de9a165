#include "packer/art/frame_style.h"

#include "packer/csv_file.h"
#include "packer/faults.h"

namespace packer {
namespace {

constexpr Paint SHADOW = {0.10f, 0.05f, 0.16f, 0.42f};
constexpr Paint GLOSS = {1, 1, 1, 1};

// Calls `paint(x, y)` for every pixel of the box and a margin around it.
template <class Painter>
void ForPixels(const Box& box, float margin, const Painter& paint) {
    const int right = int(std::ceil(box.x + box.width + margin)),
              bottom = int(std::ceil(box.y + box.height + margin));
    for (int y = int(std::floor(box.y - margin)); y < bottom; ++y)
        for (int x = int(std::floor(box.x - margin)); x < right; ++x) paint(x, y);
}

void PaintShadow(Canvas& canvas, const Shape& shape, float depth) {
    const float blur = depth / 2;
    ForPixels(shape.GetBox(), depth, [&](int x, int y) {
        const float distance = shape.Distance(float(x) + 0.5f, float(y) + 0.5f - blur);
        const float share = std::clamp(0.5f - distance / (2 * blur), 0.0f, 1.0f);
        canvas.Over(x, y, SHADOW.Faded(share * share * (3 - 2 * share)));
    });
}

void Fill(Canvas& canvas, const Shape& shape, Paint paint) {
    ForPixels(shape.GetBox(), 1, [&](int x, int y) { canvas.Over(x, y, paint.Faded(shape.Cover(x, y))); });
}

// Where the edge is near, its slope tells whether it looks up into the light or down into the shade.
void PaintRim(Canvas& canvas, const Shape& face, const FrameStyle& style, const Tone& tone) {
    ForPixels(face.GetBox(), 0, [&](int x, int y) {
        const float px = float(x) + 0.5f, py = float(y) + 0.5f;
        const float distance = face.Distance(px, py);
        if (distance > 0.5f || distance < -style.rim) return;
        const float up = face.Distance(px, py - 0.5f) - face.Distance(px, py + 0.5f);
        const float nearness = std::min(1 + distance / style.rim, 1.0f) * face.Cover(x, y);
        canvas.Over(x, y,
                    up > 0 ? GLOSS.Faded(0.75f * up * nearness) : tone.shade.Faded(-0.6f * up * nearness));
    });
}

void PaintGloss(Canvas& canvas, const Shape& face, const FrameStyle& style) {
    const Box& box = face.GetBox();
    const float edge = style.rim + 1;
    ForPixels(box, 0, [&](int x, int y) {
        const float across = (float(x) + 0.5f - box.x) / box.width * 2 - 1;
        const float end = box.y + box.height * (0.50f - 0.06f * across * across);
        const float above = std::clamp(end - float(y), 0.0f, 1.0f);
        const float inside = std::clamp(-face.Distance(float(x) + 0.5f, float(y) + 0.5f) - edge, 0.0f, 1.0f);
        canvas.Over(x, y, GLOSS.Faded(style.gloss * above * inside));
    });
}

void PaintDepth(Canvas& canvas, const Shape& face, const FrameStyle& style, const Tone& tone) {
    ForPixels(face.GetBox(), 0, [&](int x, int y) {
        const float below = -face.Distance(float(x) + 0.5f, float(y) + 0.5f - style.sunken / 2);
        const float share = std::clamp(1 - below / style.sunken, 0.0f, 1.0f);
        canvas.Over(x, y, tone.line.Faded(0.55f * share * share * face.Cover(x, y)));
    });
}

// Leaves only a band with a line on its inner side, too.
void CutOpen(Canvas& canvas, const FrameStyle& style, const Tone& tone, const Box& face, float radius) {
    const Box hole = face.Inset(style.open);
    const float holeRadius = std::max(radius - style.open, 2.0f);
    Fill(canvas, Shape(style.shape, hole.Inset(-style.line), holeRadius + style.line), tone.line);
    const Shape cut(style.shape, hole, holeRadius);
    ForPixels(hole, 1, [&](int x, int y) { canvas.Erase(x, y, cut.Cover(x, y)); });
}

}  // namespace

FrameStyles FrameStyles::Read(const CsvFile& file, Faults& faults) {
    file.CheckNames("frame", faults);
    FrameStyles styles;
    for (const CsvRow& row : file.GetRows()) {
        FrameStyle& style = styles.m_styles[file.Get(row, "frame")];
        const auto kind = Shape::FindKind(file.Get(row, "shape"));
        if (kind)
            style.shape = *kind;
        else
            faults.Add(file.GetPath(), row.line,
                       fmt::format("there is no shape \"{}\"", file.Get(row, "shape")));
        const auto number = [&](std::string_view column) { return file.GetNumber(row, column, faults); };
        style.radius = number("radius");
        style.line = number("line");
        style.lip = number("lip");
        style.rim = number("rim");
        style.gloss = number("gloss");
        style.shadow = number("shadow");
        style.open = number("open");
        style.sunken = number("sunken");
    }
    return styles;
}

const FrameStyle* FrameStyles::Find(std::string_view name) const {
    const auto found = m_styles.find(name);
    return found == m_styles.end() ? nullptr : &found->second;
}

Box PaintFrame(Canvas& canvas, const FrameStyle& style, const Tone& tone, Box box) {
    const Box body{box.x + style.shadow / 2, box.y, box.width - style.shadow, box.height - style.shadow};
    const Shape outline(style.shape, body, style.radius);
    if (style.shadow > 0) PaintShadow(canvas, outline, style.shadow);
    if (style.line > 0) Fill(canvas, outline, tone.line);

    const Box inner = body.Inset(style.line);
    const float radius = std::max(style.radius - style.line, 0.0f);
    if (style.lip > 0) Fill(canvas, Shape(style.shape, inner, radius), tone.shade);

    const Box faceBox{inner.x, inner.y, inner.width, inner.height - style.lip};
    const Shape face(style.shape, faceBox, radius);
    ForPixels(faceBox, 1, [&](int x, int y) {
        const float down = (float(y) + 0.5f - faceBox.y) / faceBox.height;
        const Paint upper = Mix(Mix(tone.light, tone.base, 0.35f), tone.base, down * 1.7f);
        canvas.Over(x, y, Mix(upper, tone.shade, (down - 0.6f) * 0.7f).Faded(face.Cover(x, y)));
    });
    if (style.gloss > 0) PaintGloss(canvas, face, style);
    if (style.rim > 0) PaintRim(canvas, face, style, tone);
    if (style.sunken > 0) PaintDepth(canvas, face, style, tone);
    if (style.open > 0) CutOpen(canvas, style, tone, faceBox, radius);
    return faceBox;
}

}  // namespace packer
