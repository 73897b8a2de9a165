#include "engine/draw/picture_room.h"

#include "engine/draw/painter.h"
#include "tests/picture_files.h"

namespace engine {
namespace {

// Sheets that count how often they're decoded, and a screen that they are drawn on.
class PictureRoomTest : public testing::Test {
  protected:
    static constexpr int SIDE = 50;
    static constexpr size_t BYTES = SIDE * SIDE * 4;  // of a sheet, and of a sprite as large as that

    struct Sheet {
        int decoded = 0;
        SpriteRef sprite;
    };
    PictureRoomTest() {
        PictureRoom::MakeRoom(0);
        for (Sheet& sheet : sheets) {
            const auto picture = std::make_shared<Picture>("sheet", [&] {
                ++sheet.decoded;
                return file;
            });
            sheet.sprite = std::make_shared<const Sprite>(Sprite{"sprite", picture, 0, 0, SIDE, SIDE});
        }
    }
    // What comes to the screen in the middle of it.
    Color Show(const std::vector<size_t>& shown) {
        painter->Clear({});
        for (const size_t i : shown)
            painter->Draw(*painter->GetSprite(sheets[i].sprite, {.width = SIDE, .height = SIDE}),
                          {0, 0, SIDE, SIDE}, {}, {});
        const Pixels picture = painter->ReadPicture();
        const uint8_t* pixel = &picture.bytes[(SIDE / 2 * SIDE + SIDE / 2) * 4];
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }

    const std::string file = MakePng(SIDE, SIDE);
    std::array<Sheet, 20> sheets;
    const std::unique_ptr<Painter> painter = Painter::ForPicture(SIDE, SIDE);
};

TEST_F(PictureRoomTest, WhatNobodyHasNeededForLongGoesAndIsMadeAnew) {
    const Color brown = Show({0});
    EXPECT_EQ(brown, (Color{200, 100, 50, 255}));
    for (size_t i = 1; i < sheets.size(); ++i) {
        Show({i});
        PictureRoom::MakeRoom(10 * BYTES);
        EXPECT_LE(PictureRoom::GetBytes(), 10 * BYTES);
    }
    Show({sheets.size() - 2});
    EXPECT_EQ(sheets[sheets.size() - 2].decoded, 1) << "a page that opens again soon waits for nothing";
    EXPECT_EQ(Show({0}), brown);
    EXPECT_EQ(sheets[0].decoded, 2);
}

TEST_F(PictureRoomTest, WhatIsOnTheScreenStaysAndNothingElse) {
    Show({0, 1});
    Show({2, 3});
    const std::weak_ptr<const Pixels> pixels = sheets[2].sprite->picture->GetPixels();
    PictureRoom::MakeRoom(0);  // as when the app goes to the background
    EXPECT_TRUE(pixels.expired()) << "its sprite has been made";
    EXPECT_EQ(PictureRoom::GetBytes(), 2 * BYTES);
    Show({2, 3});
    EXPECT_EQ(sheets[2].decoded, 1);
    Show({0});
    EXPECT_EQ(sheets[0].decoded, 2);
}

// A map is much larger than the screen: it opens with what can be seen, and a finger finds the rest ready.
TEST_F(PictureRoomTest, WhatLiesBeyondTheScreenIsMadeBeside) {
    const auto showMap = [&] {
        painter->Clear({});
        for (size_t i = 0; i < 3; ++i)
            painter->Draw(*painter->GetSprite(sheets[i].sprite, {.width = SIDE, .height = SIDE}),
                          {float(i) * 2 * SIDE, 0, SIDE, SIDE}, {}, {});
        painter->Present();
    };
    showMap();
    EXPECT_EQ(sheets[0].decoded, 1);
    for (int i = 0; i < 1000 && PictureRoom::GetBytes() < 6 * BYTES; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        showMap();
    }
    EXPECT_EQ(PictureRoom::GetBytes(), 6 * BYTES);
}

}  // namespace
}  // namespace engine
