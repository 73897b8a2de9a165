/*
 * Fills a picture with one colour and has SDL_image encode it in memory, so a test gets the bytes
 * of a PNG or JPEG file as a string.
 */
#pragma once
#include <SDL_image.h>

#include <string>

// Files of brown pictures, for tests that need some picture of a certain size.
inline std::string MakePictureFile(int width, int height, int (*save)(SDL_Surface*, SDL_RWops*)) {
    SDL_Surface* const picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(picture, nullptr, SDL_MapRGBA(picture->format, 200, 100, 50, 255));
    std::string bytes(1 << 16, '\0');
    SDL_RWops* const stream = SDL_RWFromMem(bytes.data(), int(bytes.size()));
    save(picture, stream);
    // The savers pass 0 so that the stream stays open, and its position is now the encoded length.
    // The buffer cannot grow beyond its 65,536 bytes, so the encoded picture has to fit.
    bytes.resize(size_t(SDL_RWtell(stream)));
    SDL_RWclose(stream);
    SDL_FreeSurface(picture);
    return bytes;
}

inline std::string MakePng(int width, int height) {
    return MakePictureFile(width, height, [](SDL_Surface* picture, SDL_RWops* stream) {
        return IMG_SavePNG_RW(picture, stream, 0);
    });
}

inline std::string MakeJpeg(int width, int height) {
    return MakePictureFile(width, height, [](SDL_Surface* picture, SDL_RWops* stream) {
        return IMG_SaveJPG_RW(picture, stream, 0, 90);
    });
}
