#include "engine/draw/picture.h"

#include "tests/picture_files.h"

namespace engine {
namespace {

TEST(PictureTest, RefusesASizeThatWouldFillTheMemoryBeforeItUnpacks) {
    const std::string png = MakePng(3, 2);
    const std::string jpeg = MakeJpeg(3, 2);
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
