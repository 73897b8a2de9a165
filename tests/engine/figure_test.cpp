#include "engine/figure/figure.h"

#include "engine/draw/painter.h"
#include "tests/engine/painted_pixels.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

SpriteRef MakeSprite(const std::string& name, Color color) {
    const auto picture = std::make_shared<Picture>(PaintPixels(10, 10, [color](int, int) { return color; }));
    return std::make_shared<const Sprite>(Sprite{name, picture, 0, 0, 10, 10});
}

// A body with a head that hangs 20 pixels above it.
SkeletonRef MakeSkeleton() {
    SkeletonData data;
    data.bones = {{"body", -1, {0, 10}}, {"head", 0, {0, 20}}};
    data.slots = {{"body", 0, Attachment{MakeSprite("body", {255, 0, 0})}},
                  {"head", 1, Attachment{MakeSprite("head", {0, 255, 0}), {0, 5}}},
                  {"hat", 1, std::nullopt}};
    using Change = SkeletonData::Change;
    data.animations["jump"] = {
        1, {{Change::Move, 0, {{0, {0, 0}}, {0.5f, {0, 30}}, {1, {0, 0}}}}}, {{0, "up"}, {0.5f, "top"}}};
    data.animations["fade"] = {1, {{Change::Alpha, 0, {{0, {1, 1}}, {1, {0, 0}}}, true}}, {}};
    data.animations["bow"] = {1, {{Change::Show, 1, {{0, {1, 0}}, {0.5f, {0, 0}}}}}, {}};
    data.places["crown"] = {{0, 25}, {0.5f, 0.5f}};
    return std::make_shared<const SkeletonData>(std::move(data));
}

class FigureTest : public testing::Test {
  protected:
    FigureTest() {
        figure.SetSkeleton(MakeSkeleton());
        figure.GetCompleted().Add([this](const std::string& name) { heard.push_back("end of " + name); });
        figure.GetSignalled().Add([this](const std::string& name) { heard.push_back(name); });
    }

    // The colour at a place that is counted from the figure's feet.
    Color Look(int x, int y) const {
        const auto painter = Painter::ForPicture(100, 100);
        painter->Clear({0, 0, 0});
        figure.Draw(*painter, Transform2::Make({50, 0}, 0, {1, 1}), 1, 1, {});
        const Pixels picture = painter->ReadPicture();
        const uint8_t* at = &picture.bytes[size_t((99 - y) * 100 + 50 + x) * 4];
        return {at[0], at[1], at[2]};
    }

    Figure figure;
    std::vector<std::string> heard;
};

TEST_F(FigureTest, PartsHangOnTheirBonesAndMoveWithThem) {
    const Color red{255, 0, 0}, green{0, 255, 0}, black{0, 0, 0};
    EXPECT_EQ(Look(0, 10), red);
    EXPECT_EQ(Look(0, 35), green);
    figure.Play("jump");
    figure.Step(0.5f);
    EXPECT_EQ(Look(0, 10), black);
    EXPECT_EQ(Look(0, 65), green) << "the head stayed behind";
    figure.Play("fade");
    figure.Step(1);
    EXPECT_EQ(Look(0, 35), black) << "what fades takes along what hangs on it";
}

TEST_F(FigureTest, SignalsAndEndsAreToldInOrder) {
    figure.Play("jump");
    for (int i = 0; i < 12; ++i) figure.Step(0.1f);
    EXPECT_THAT(heard, ElementsAre("up", "top", "end of jump"));
    heard.clear();
    figure.Play("jump", true);
    figure.Step(1.1f);
    figure.Step(0.6f);
    EXPECT_THAT(heard, ElementsAre("up", "top", "end of jump", "up", "top"));
}

TEST_F(FigureTest, ASignalIsGivenOnceARound) {
    figure.Play("jump", true);
    figure.Step(0);
    figure.Step(0);
    EXPECT_THAT(heard, ElementsAre("up")) << "time stands still";
    figure.Step(0.5f);
    figure.Step(0.5f);
    figure.Step(0.1f);
    EXPECT_THAT(heard, ElementsAre("up", "top", "end of jump", "up")) << "a round ended with the step";
}

TEST_F(FigureTest, SteadyMovementsKeepTheirSpeed) {
    const auto lookAfter = [this](bool isSteady) {
        SkeletonData data = *MakeSkeleton();
        data.animations["jump"].tracks[0] = {
            SkeletonData::Change::Move, 0, {{0, {0, 0}}, {1, {0, 40}}}, isSteady};
        figure.SetSkeleton(std::make_shared<const SkeletonData>(std::move(data)));
        figure.Play("jump");
        figure.Step(0.25f);
        return Look(0, 24);  // the upper edge of the body, had it risen by a quarter
    };
    EXPECT_EQ(lookAfter(true), (Color{255, 0, 0}));
    EXPECT_EQ(lookAfter(false), (Color{0, 0, 0}));
}

TEST_F(FigureTest, AMissingAnimationEndsToo) {
    const PlayedAnimation played = figure.Play("swim", true);
    EXPECT_FALSE(played.IsDone());
    figure.Step(0.1f);
    EXPECT_TRUE(played.IsDone());
    EXPECT_THAT(heard, ElementsAre("end of swim"));
}

TEST_F(FigureTest, WhoHearsOfTheEndMayPlayOn) {
    figure.GetCompleted().Add([this](const std::string& name) {
        if (name == "jump") figure.Play("fade");
    });
    const PlayedAnimation jump = figure.Play("jump");
    figure.Step(1);
    EXPECT_TRUE(jump.IsDone());
    EXPECT_EQ(figure.GetAnimation(), "fade");
    const PlayedAnimation fade = figure.Play("fade", true);
    figure.SetSkeleton(nullptr);
    EXPECT_TRUE(fade.IsDone()) << "nobody would ever stop waiting for it";
}

TEST_F(FigureTest, IsDressedBySlot) {
    const SpriteRef helmet = MakeSprite("helmet", {0, 0, 255});
    figure.RemoveAllPictures();
    EXPECT_EQ(Look(0, 35), (Color{0, 0, 0}));
    figure.SetPicture("head", helmet);
    EXPECT_EQ(Look(0, 35), (Color{0, 0, 255})) << "it should hang where the head was";
    figure.SetPicture("hat", helmet);
    EXPECT_EQ(Look(0, 27), (Color{0, 0, 255}));
    figure.SetPicture("tail", helmet);
    EXPECT_EQ(figure.GetPicture("tail"), nullptr);
    figure.SetPicture("head", MakeSprite("crown", {255, 255, 0}));
    EXPECT_EQ(Look(0, 55), (Color{255, 255, 0})) << "it has a place of its own";
    EXPECT_NE(Look(4, 55), (Color{255, 255, 0})) << "and a size";
    figure.SetPicture("head", nullptr);
    EXPECT_EQ(figure.GetPicture("head"), nullptr);
}

TEST_F(FigureTest, AnimationsShowAndHideTheirPictures) {
    figure.RemoveAllPictures();
    figure.Play("bow");
    EXPECT_NE(figure.GetPicture("head"), nullptr);
    EXPECT_EQ(figure.GetPicture("body"), nullptr);
    const SpriteRef helmet = MakeSprite("helmet", {0, 0, 255});
    figure.SetPicture("head", helmet);
    figure.Step(0.4f);
    EXPECT_EQ(figure.GetPicture("head"), helmet) << "what it wears isn't taken off to be shown";
    figure.Step(0.2f);
    EXPECT_EQ(figure.GetPicture("head"), nullptr);
    figure.Play("bow");
    EXPECT_EQ(figure.GetPicture("head"), helmet) << "it comes back, and not the one that it was built with";
}

TEST(SkeletonData, ComesBackFromItsTextAndRefusesDamage) {
    const SkeletonRef skeleton = MakeSkeleton();
    const std::vector<SpriteRef> sprites = {skeleton->slots[0].setup->sprite,
                                            skeleton->slots[1].setup->sprite};
    const std::string text = skeleton->ToText();
    const auto read = SkeletonData::FromText(text, sprites);
    ASSERT_TRUE(read);
    EXPECT_EQ((*read)->ToText(), text);
    EXPECT_EQ((*read)->slots[1].setup->sprite, sprites[1]);

    for (
        const char* bad :
        {"", "[]", "{}", R"({"bones":[{"name":"a","parent":0,"position":[0,0]}],"slots":[],"animations":[]})",
         R"({"bones":[{"name":"a","parent":-1,"position":[0,0]}],"slots":[{"name":"s","bone":7}],"animations":[]})",
         R"({"bones":[{"name":"a","parent":-1,"position":[0,1e99]}],"slots":[],"animations":[]})",
         R"({"bones":[{"name":"a","parent":-1,"position":[0,0]}],"slots":[{"name":"s","bone":0,"setup":{"sprite":"","position":[0,0],"rotation":0,"scale":[1,1e9]}}],"animations":[]})",
         R"({"bones":[{"name":"a","parent":-1,"position":[0,0]}],"slots":[],"animations":[{"name":"x","seconds":1,"signals":[],"tracks":[{"change":"melt","bone":0,"keys":[]}]}]})"})
        EXPECT_FALSE(SkeletonData::FromText(bad, {})) << bad;
}

}  // namespace
}  // namespace engine
