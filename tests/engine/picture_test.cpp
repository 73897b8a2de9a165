#include "engine/draw/picture.h"

#include <SDL_image.h>

namespace engine {
namespace {

int SavePng(SDL_Surface* picture, SDL_RWops* stream) { return IMG_SavePNG_RW(picture, stream, 0); }
int SaveJpeg(SDL_Surface* picture, SDL_RWops* stream) { return IMG_SaveJPG_RW(picture, stream, 0, 90); }

// The file of a picture of 3 by 2 pixels.
std::string MakeFile(int (*save)(SDL_Surface*, SDL_RWops*)) {
    SDL_Surface* const picture = SDL_CreateRGBSurfaceWithFormat(0, 3, 2, 32, SDL_PIXELFORMAT_RGBA32);
    std::string bytes(1 << 16, '\0');
    SDL_RWops* const stream = SDL_RWFromMem(bytes.data(), int(bytes.size()));
    EXPECT_EQ(save(picture, stream), 0);
    bytes.resize(size_t(SDL_RWtell(stream)));
    SDL_RWclose(stream);
    SDL_FreeSurface(picture);
    return bytes;
}

TEST(PictureTest, RefusesASizeThatWouldFillTheMemoryBeforeItUnpacks) {
    const std::string png = MakeFile(SavePng);
    const std::string jpeg = MakeFile(SaveJpeg);
    struct Case {
        const char* name;
        std::string file;
        size_t heightAt;
    };
    for (auto& [name, file, heightAt] : {
             Case{"PNG", png, png.find("IHDR") + 10},
             Case{"JPEG", jpeg, jpeg.find("\xff\xc0") + 5},
         }) {
        const Result<Pixels> good = DecodePicture(file);
        ASSERT_TRUE(good) << name;
        EXPECT_EQ(good->width, 3) << name;
        EXPECT_EQ(good->height, 2) << name;

        std::string huge = file;
        huge[heightAt] = '\x7f';
        const Result<Pixels> refused = DecodePicture(huge);
        ASSERT_FALSE(refused) << name;
        EXPECT_EQ(refused.GetError().message, "the picture is too large") << name;
    }
    EXPECT_FALSE(DecodePicture("GIF89a"));
    EXPECT_FALSE(DecodePicture(jpeg.substr(0, 12)));
}

}  // namespace
}  // namespace engine
