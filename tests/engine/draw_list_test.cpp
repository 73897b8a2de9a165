#include "engine/draw/draw_list.h"

#include "engine/draw/painter.h"
#include "tests/engine/painted_pixels.h"

namespace engine {
namespace {

constexpr Vec2 SCREEN{200, 200};

// Squares that let each other shine through, so that one drawn twice or left out is seen.
class DrawListTest : public testing::Test {
  protected:
    struct Square {
        Vec2 place;
        Color color;
        float degrees = 0;
    };
    static void Draw(Painter& painter, const Texture& texture, const std::vector<Square>& squares) {
        painter.Clear({10, 20, 30, 255});
        for (const Square& square : squares)
            painter.Draw(texture, {-20, -20, 40, 40}, Transform2::Make(square.place, square.degrees, {1, 1}),
                         square.color);
        painter.SetClip(Rect{50, 50, 60, 60});
        painter.FillRect({0, 0, 200, 200}, {255, 255, 255, 60});
        painter.SetClip({});
    }
    static TextureRef MakeTexture(Painter& painter) {
        return painter.MakeTexture(PaintPixels(40, 40, [](int x, int y) {
            const int i = y * 40 + x;
            return Color{uint8_t(i % 251), 200, uint8_t(i / 7), 160};
        }));
    }
};

TEST_F(DrawListTest, APictureThatIsOnlyPartlyDrawnAnewLooksAsIfAllOfItWere) {
    const Square first{Vec2{40, 40}, Color{}}, turned{Vec2{60, 60}, Color{}, 20},
        far{Vec2{150, 150}, Color{}};
    const std::vector<Square> begin = {first, turned, far};
    std::vector<std::vector<Square>> frames(6, begin);
    frames[1][0].place = {44.5f, 40};                                                         // moves
    frames[2][1].degrees = 50;                                                                // turns
    frames[3].erase(frames[3].begin());                                                       // goes
    frames[4].insert(frames[4].begin() + 1, Square{Vec2{100, 30}, Color{255, 90, 90, 200}});  // comes
    frames[5] = {begin[2], begin[0]};  // changes its place in the order

    const auto painter = Painter::ForPicture(int(SCREEN.x), int(SCREEN.y));
    const TextureRef texture = MakeTexture(*painter);
    for (size_t i = 0; i < frames.size(); ++i) {
        Draw(*painter, *texture, frames[i]);
        const auto fresh = Painter::ForPicture(int(SCREEN.x), int(SCREEN.y));
        Draw(*fresh, *MakeTexture(*fresh), frames[i]);
        EXPECT_TRUE(std::ranges::equal(painter->ReadPicture().bytes, fresh->ReadPicture().bytes))
            << "frame " << i;
    }
}

TEST_F(DrawListTest, WhatAPanelHidesIsSeenWhereItIsCutOut) {
    constexpr Color RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, WHITE{255, 255, 255, 255};
    constexpr int SIZE = 200, EDGE = 20;
    const auto painter = Painter::ForPicture(SIZE, SIZE);
    const auto isEdge = [](int place) { return place < EDGE || place >= SIZE - EDGE; };
    const TextureRef ground = painter->MakeTexture(PaintPixels(SIZE, SIZE, [&](int, int) { return RED; }));
    const TextureRef panel = painter->MakeTexture(PaintPixels(SIZE, SIZE, [&](int x, int y) {
        return isEdge(x) && isEdge(y) ? Color{0, 0, 0, 0} : GREEN;
    }));
    Pixels picture;
    const auto colorAt = [&](int x, int y) {
        const uint8_t* pixel = picture.bytes.data() + (y * SIZE + x) * 4;
        return Color{pixel[0], pixel[1], pixel[2], pixel[3]};
    };
    for (const float moved : {0.0f, 10.0f, 170.0f}) {  // something passes over the middle, then over a corner
        painter->Clear({0, 0, 0, 255});
        painter->Draw(*ground, {0, 0, SIZE, SIZE}, {}, {});
        painter->Draw(*panel, {0, 0, SIZE, SIZE}, {}, {});
        painter->FillRect({moved, moved, 10, 10}, WHITE);
        picture = painter->ReadPicture();
        EXPECT_EQ(colorAt(2, 2), RED) << moved;
        EXPECT_EQ(colorAt(SIZE - 2, SIZE - 2), RED) << moved;
        EXPECT_EQ(colorAt(100, 100), GREEN) << moved;
        EXPECT_EQ(colorAt(int(moved) + 5, SIZE - 5 - int(moved)), WHITE) << moved;
    }
}

TEST_F(DrawListTest, OnlyTheSurroundingsOfAChangeAreDrawnAnew) {
    const auto thing = [](float x) { return DrawnThing{.rect = {x, 0, 10, 10}, .bounds = {x, 0, 10, 10}}; };
    std::vector<DrawnThing> before = {thing(0), thing(60), thing(150)}, now = before;
    EXPECT_TRUE(FindChanges(before, now, SCREEN).empty());
    now[1] = thing(70);
    for (const Rect& area : FindChanges(before, now, SCREEN)) {
        EXPECT_TRUE(area.Overlaps(before[1].bounds));
        EXPECT_FALSE(area.Overlaps(before[0].bounds));
        EXPECT_FALSE(area.Overlaps(before[2].bounds));
    }
    now = {before[0], before[2]};
    EXPECT_EQ(FindChanges(before, now, SCREEN).size(), 1u)
        << "what stands behind the one that went has stayed";
}

}  // namespace
}  // namespace engine
