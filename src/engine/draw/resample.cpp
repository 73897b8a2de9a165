#include "engine/draw/resample.h"

namespace engine {
namespace {

// The pixels along one axis that make up one pixel of the result, and how much each counts.
struct Weights {
    int first = 0;
    std::vector<float> shares;
};

// A tent over the pixel's place: as wide as a source pixel when enlarging, as wide as the result's when
// shrinking.
std::vector<Weights> MakeWeights(int sourceSize, int targetSize) {
    std::vector<Weights> all(size_t(targetSize), Weights{});
    const float ratio = float(sourceSize) / float(targetSize);
    const float reach = std::max(ratio, 1.0f);
    for (int i = 0; i < targetSize; ++i) {
        const float center = (float(i) + 0.5f) * ratio;
        const int first = std::max(int(std::floor(center - reach + 0.5f)), 0);
        const int last = std::min(int(std::ceil(center + reach - 0.5f)) - 1, sourceSize - 1);
        Weights& weights = all[size_t(i)];
        weights.first = first;
        float sum = 0;
        for (int pixel = first; pixel <= last; ++pixel) {
            const float share = std::max(0.0f, 1 - std::abs(float(pixel) + 0.5f - center) / reach);
            weights.shares.push_back(share);
            sum += share;
        }
        for (float& share : weights.shares) share /= sum;
    }
    return all;
}

// One row of pixels as numbers, four for each. Colours are weighed by their alpha, so that what can't be seen
// doesn't stain the edges.
using Row = std::vector<float>;

void ReadRow(const uint8_t* pixels, Row& row) {
    for (size_t i = 0; i < row.size(); i += 4) {
        const float alpha = float(pixels[i + 3]), share = alpha / 255;
        row[i] = float(pixels[i]) * share;
        row[i + 1] = float(pixels[i + 1]) * share;
        row[i + 2] = float(pixels[i + 2]) * share;
        row[i + 3] = alpha;
    }
}

void WriteRow(const Row& row, uint8_t* pixels) {
    for (size_t i = 0; i < row.size(); i += 4) {
        const float alpha = row[i + 3];
        const float whole = alpha < 0.5f ? 0 : 255 / alpha;
        for (size_t part = 0; part < 3; ++part)
            pixels[i + part] = uint8_t(std::min(row[i + part] * whole + 0.5f, 255.0f));
        pixels[i + 3] = uint8_t(alpha + 0.5f);
    }
}

void ResampleRow(const Row& from, const std::vector<Weights>& columns, float* to) {
    for (const Weights& weights : columns) {
        const float* pixel = from.data() + size_t(weights.first) * 4;
        float sum[4] = {};
        for (const float share : weights.shares) {
            for (size_t part = 0; part < 4; ++part) sum[part] += pixel[part] * share;
            pixel += 4;
        }
        to = std::copy_n(sum, 4, to);
    }
}

PixelArea Within(PixelArea area, const Pixels& pixels) {
    const int right = std::min(area.x + area.width, pixels.width),
              bottom = std::min(area.y + area.height, pixels.height);
    area.x = std::clamp(area.x, 0, pixels.width);
    area.y = std::clamp(area.y, 0, pixels.height);
    area.width = std::max(right - area.x, 0);
    area.height = std::max(bottom - area.y, 0);
    return area;
}

uint8_t* PixelAt(Pixels& pixels, int x, int y) {
    return pixels.bytes.data() + (size_t(y) * size_t(pixels.width) + size_t(x)) * 4;
}
const uint8_t* PixelAt(const Pixels& pixels, int x, int y) {
    return PixelAt(const_cast<Pixels&>(pixels), x, y);
}

void Copy(const Pixels& from, const PixelArea& source, Pixels& to, const PixelArea& target) {
    for (int y = 0; y < target.height; ++y)
        std::copy_n(PixelAt(from, source.x, source.y + y), size_t(target.width) * 4,
                    PixelAt(to, target.x, target.y + y));
}

// The rows of a picture at their new width. Only those that one row of the result needs are kept: for a whole
// picture, memory would cost more time than the work itself.
class StretchedRows {
  public:
    StretchedRows(const Pixels& from, const PixelArea& source, int width, const std::vector<Weights>& rows)
        : m_from(from),
          m_source(source),
          m_columns(MakeWeights(source.width, width)),
          m_row(size_t(source.width) * 4) {
        size_t needed = 0;
        for (const Weights& weights : rows) needed = std::max(needed, weights.shares.size());
        m_kept.resize(needed, Row(size_t(width) * 4));
    }

    // Rows are asked for from top to bottom.
    const Row& Get(int y) {
        for (; m_next <= y; ++m_next) {
            ReadRow(PixelAt(m_from, m_source.x, m_source.y + m_next), m_row);
            ResampleRow(m_row, m_columns, At(m_next).data());
        }
        return At(y);
    }

  private:
    Row& At(int y) { return m_kept[size_t(y) % m_kept.size()]; }

    const Pixels& m_from;
    const PixelArea m_source;
    const std::vector<Weights> m_columns;
    Row m_row;
    std::vector<Row> m_kept;
    int m_next = 0;
};

void Add(const Row& row, float share, Row& sum) {
    for (size_t i = 0; i < sum.size(); ++i) sum[i] += row[i] * share;
}

// The corners keep their size, the edges stretch in one direction, the middle in both. A target too small for
// both borders shares its room between them.
void Slice(const Sprite& sprite, const Pixels& from, Pixels& to, float borderScale) {
    struct Cuts {
        std::array<int, 4> source, target;
    };
    const auto cut = [&](int start, int size, float near, float far, int targetSize) {
        const float fit =
            near + far > 0 ? std::min(1.0f, float(targetSize) / ((near + far) * borderScale)) : 1;
        const int targetNear = int(std::lround(near * borderScale * fit)),
                  targetFar = int(std::lround(far * borderScale * fit));
        const int left = std::clamp(int(near), 0, size), right = std::clamp(int(far), 0, size - left);
        return Cuts{{start, start + left, start + size - right, start + size},
                    {0, std::min(targetNear, targetSize),
                     std::max(targetSize - targetFar, std::min(targetNear, targetSize)), targetSize}};
    };
    const Cuts x = cut(sprite.x, sprite.width, sprite.border.left, sprite.border.right, to.width);
    const Cuts y = cut(sprite.y, sprite.height, sprite.border.top, sprite.border.bottom, to.height);
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column)
            Resample(from,
                     {x.source[column], y.source[row], x.source[column + 1] - x.source[column],
                      y.source[row + 1] - y.source[row]},
                     to,
                     {x.target[column], y.target[row], x.target[column + 1] - x.target[column],
                      y.target[row + 1] - y.target[row]});
}

// Whole tiles from the lower left corner, cut at the far edges.
void Tile(const Sprite& sprite, const Pixels& from, Pixels& to, float scale) {
    Pixels tile = MakePixels(std::max(1, int(std::lround(float(sprite.width) * scale))),
                             std::max(1, int(std::lround(float(sprite.height) * scale))));
    Resample(from, {sprite.x, sprite.y, sprite.width, sprite.height}, tile, {0, 0, tile.width, tile.height});
    for (int bottom = to.height; bottom > 0; bottom -= tile.height) {
        const int height = std::min(tile.height, bottom);
        for (int left = 0; left < to.width; left += tile.width) {
            const int width = std::min(tile.width, to.width - left);
            Copy(tile, {0, tile.height - height, width, height}, to, {left, bottom - height, width, height});
        }
    }
}

void MakeGrey(Pixels& pixels) {
    for (size_t i = 0; i + 3 < pixels.bytes.size(); i += 4) {
        uint8_t* pixel = pixels.bytes.data() + i;
        const int light = (pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28) >> 8;
        pixel[0] = pixel[1] = pixel[2] = uint8_t(light);
    }
}

// The colours of the edge go on into it, so that only the transparency changes there.
Pixels WithMargin(const Pixels& picture, int margin) {
    Pixels wider = MakePixels(picture.width + 2 * margin, picture.height + 2 * margin);
    for (int y = 0; y < wider.height; ++y)
        for (int x = 0; x < wider.width; ++x) {
            const int nearX = std::clamp(x - margin, 0, picture.width - 1),
                      nearY = std::clamp(y - margin, 0, picture.height - 1);
            uint8_t* pixel = PixelAt(wider, x, y);
            std::copy_n(PixelAt(picture, nearX, nearY), 4, pixel);
            if (x - margin != nearX || y - margin != nearY) pixel[3] = 0;
        }
    return wider;
}

}  // namespace

void Resample(const Pixels& from, PixelArea source, Pixels& to, PixelArea target) {
    source = Within(source, from);
    target = Within(target, to);
    if (source.width == 0 || source.height == 0 || target.width == 0 || target.height == 0) return;
    if (source.width == target.width && source.height == target.height) return Copy(from, source, to, target);

    const std::vector<Weights> rows = MakeWeights(source.height, target.height);
    StretchedRows stretched(from, source, target.width, rows);
    Row sum(size_t(target.width) * 4);
    for (int y = 0; y < target.height; ++y) {
        const Weights& weights = rows[size_t(y)];
        std::fill(sum.begin(), sum.end(), 0.0f);
        for (size_t i = 0; i < weights.shares.size(); ++i)
            Add(stretched.Get(weights.first + int(i)), weights.shares[i], sum);
        WriteRow(sum, PixelAt(to, target.x, target.y + y));
    }
}

Pixels MakeSprite(const Sprite& sprite, const SpriteLook& look) {
    Pixels made = MakePixels(std::max(look.width, 0), std::max(look.height, 0));
    const std::shared_ptr<const Pixels> sheet = sprite.picture->GetPixels();
    const Pixels& picture = *sheet;
    if (made.bytes.empty() || picture.bytes.empty()) return made;
    switch (look.mode) {
        case ImageMode::Simple:
            Resample(picture, {sprite.x, sprite.y, sprite.width, sprite.height}, made,
                     {0, 0, made.width, made.height});
            break;
        case ImageMode::Sliced:
            Slice(sprite, picture, made, look.borderScale);
            break;
        case ImageMode::Tiled:
            Tile(sprite, picture, made, look.borderScale);
            break;
    }
    if (look.isGrey) MakeGrey(made);
    if (look.margin > 0) return WithMargin(made, look.margin);
    return made;  // by itself: a choice between the two would copy it
}

}  // namespace engine
