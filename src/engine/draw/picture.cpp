#include "engine/draw/picture.h"

#include <SDL_image.h>

#include "engine/base/log.h"

namespace engine {
namespace {

constexpr int MAX_SIDE = 8192;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

}  // namespace

Result<Pixels> DecodePicture(std::string_view file) {
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1));
    if (!loaded) return Error{"no picture that can be read"};
    if (loaded->w > MAX_SIDE || loaded->h > MAX_SIDE) return Error{"the picture is too large"};
    const Surface converted(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!converted) return Error{"the picture's format is unknown"};

    Pixels pixels{converted->w, converted->h, {}};
    const size_t rowBytes = size_t(pixels.width) * 4;
    pixels.bytes.resize(rowBytes * size_t(pixels.height));
    for (int row = 0; row < pixels.height; ++row) {
        const auto* source =
            static_cast<const uint8_t*>(converted->pixels) + size_t(row) * size_t(converted->pitch);
        std::copy_n(source, rowBytes, pixels.bytes.data() + size_t(row) * rowBytes);
    }
    return pixels;
}

Result<void> SavePicture(const Pixels& pixels, const std::filesystem::path& file) {
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                             pixels.width, pixels.height, 32,
                                                             pixels.width * 4, SDL_PIXELFORMAT_RGBA32));
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        return Error{fmt::format("{} can't be written", file.string())};
    return {};
}

const Pixels& Picture::GetPixels() const {
    const std::lock_guard guard(m_lock);
    if (m_isDecoded) return m_pixels;
    m_isDecoded = true;
    Result<std::string> file = m_read();
    m_read = nullptr;
    if (!file) {
        LogError(fmt::format("picture {}: {}", m_name, file.GetError().message));
        return m_pixels;
    }
    Result<Pixels> pixels = DecodePicture(*file);
    if (!pixels)
        LogError(fmt::format("picture {}: {}", m_name, pixels.GetError().message));
    else
        m_pixels = std::move(*pixels);
    return m_pixels;
}

}  // namespace engine
