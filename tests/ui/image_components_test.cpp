/*
 * Drives image and motion components on a virtual device, passing a chosen duration to each
 * engine.Frame so that speeds and distances can be worked out by hand. The cases cover a drag that
 * glides on, a width cap, pictures read on another thread, and colour joined with alpha. The
 * reading cases use Picture readers that report and then return an error, so they need no image
 * data. Those readers refer to locals of the test, which is why StaticState::ForgetAll runs before
 * the test body ends.
 */
#include <future>
#include <thread>

#include "engine/base/static_state.h"
#include "engine/base/virtual_device.h"
#include "engine/draw/picture.h"
#include "engine/figure/skeleton_data.h"
#include "engine/input/pointer.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "ui/alpha_channel_splitable_image.h"
#include "ui/early_pictures.h"
#include "ui/element_size_filter.h"
#include "ui/inertia_move.h"

namespace game {
namespace {

using engine::Node;
using engine::Picture;
using engine::Pixels;

// Members are built in this order and destroyed in reverse: the scope needs the device, and the
// engine goes away while both still exist.
class ImageComponentsTest : public testing::Test {
  protected:
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

TEST_F(ImageComponentsTest, DraggedElementsGlideOn) {
    auto* camera = Node::Create("camera")->Add<engine::Camera>();
    camera->SetSize(667);  // one unit for each pixel
    auto* move = Node::Create("island")->Add<InertiaMove>();
    move->camera = camera;
    // This frame's duration is what the drag is measured against: 30 pixels in 0.05 s give the
    // speed of 600 expected below.
    engine.Frame(0.05);
    engine::PointerEvent finger{.position = {100, 100}};
    move->OnDragMayStart(finger);
    move->OnBeginDrag(finger);
    finger.position = {130, 100};
    move->OnDrag(finger);
    EXPECT_NEAR(move->GetNode().GetWorldPosition().x, 30, 0.001);
    EXPECT_NEAR(move->velocity.x, 600, 0.1);
    engine.Frame(1.0 / 60);
    EXPECT_NEAR(move->GetNode().GetWorldPosition().x, 30, 0.001) << "the finger holds it";
    move->OnEndDrag(finger);
    // Undamped, 600 units per second would add 10 in a sixtieth of a second and reach 40. The
    // expected 39.7 shows that the speed is already reduced within the first free frame.
    engine.Frame(1.0 / 60);
    EXPECT_NEAR(move->GetNode().GetWorldPosition().x, 39.7, 0.05);
    // A speed this small is set to exactly zero within one frame, so the glide comes to an end
    // instead of fading for ever.
    move->velocity = {0.00005f, 0};
    engine.Frame(1.0 / 60);
    EXPECT_EQ(move->velocity.x, 0);

    // The next drag again covers 30 pixels, but over a duration of 0, where a plain division would
    // give an infinite speed.
    engine.Frame(0);
    move->OnBeginDrag(finger);
    finger.position = {160, 100};
    move->OnDrag(finger);
    EXPECT_EQ(move->velocity.x, 0) << "a frame of no duration gives no endless speed";
}

TEST_F(ImageComponentsTest, WideElementsAreCapped) {
    for (const auto& [width, expected] : {std::pair(420.0f, 300.0f), {280.0f, 280.0f}}) {
        Node* element = Node::Create("element");
        // The element stays inactive until the filter's fields are set, so that the filter first
        // becomes active with its limit known. A width of 420 is cut to 300, while 280 is under
        // the limit and stays.
        element->SetActive(false);
        element->GiveRect();
        element->SetSizeDelta({width, 50});
        auto* filter = element->Add<ElementSizeFilter>();
        filter->filterByMaxWidth = true;
        filter->maxWidth = 300;
        element->SetActive(true);
        EXPECT_EQ(element->GetWidth(), expected);
    }
}

// A page whose pictures are read beside the game; what is hidden at first costs nothing.
TEST_F(ImageComponentsTest, PicturesOfAPageAreDecodedBeforeItIsDrawn) {
    // A promise takes one value, and a second set_value throws, so the reader of the seen picture
    // must not run twice.
    std::promise<std::thread::id> reader;
    bool isHiddenOneRead = false;
    const auto addImage = [](Node& page, const char* name, Picture::Reader read) {
        const auto picture = std::make_shared<Picture>(name, std::move(read));
        page.CreateChild(name)->Add<engine::Image>()->SetSprite(
            std::make_shared<const engine::Sprite>(engine::Sprite{name, picture, 0, 0, 1, 1}));
    };
    Node* page = Node::Create("page");
    // The comma operator notes the call first and then returns the error as the reader's result.
    addImage(*page, "hidden", [&] { return isHiddenOneRead = true, engine::Error{"damaged"}; });
    page->Find("hidden")->SetActive(false);
    addImage(*page, "seen",
             [&] { return reader.set_value(std::this_thread::get_id()), engine::Error{"damaged"}; });
    // Hiding the page itself must not count as hiding its pictures: "seen" is still read, while
    // "hidden", switched off below the page, is not.
    page->SetActive(false);  // as one that is made in advance

    DecodePicturesBeside(*page);
    DecodePicturesBeside(*page);
    // The get blocks until the reader has run, so a picture that is never read shows up as a
    // hanging test rather than a failed check.
    EXPECT_NE(reader.get_future().get(), std::this_thread::get_id());
    engine::StaticState::ForgetAll();  // waits for what still goes on
    // The flag is a plain bool that another thread could write, so it is looked at after the
    // background work has ended.
    EXPECT_FALSE(isHiddenOneRead);
}

// Heroes are the largest pictures of a battle, and read while it is prepared.
TEST_F(ImageComponentsTest, PicturesOfAFigureAreDecodedBeforeItIsSeen) {
    // An asset finder that knows one skeleton, "hero", and answers null for everything else.
    // FindSkeleton copies the data at the time of the call, so the slots have to be filled before
    // decoding is asked for.
    struct OneFigure : engine::AssetFinder {
        engine::SpriteRef FindSprite(std::string_view) override { return nullptr; }
        std::shared_ptr<const engine::Template> FindTemplate(std::string_view) override { return nullptr; }
        engine::SkeletonRef FindSkeleton(std::string_view name) override {
            return name == "hero" ? std::make_shared<const engine::SkeletonData>(hero) : nullptr;
        }
        engine::SkeletonData hero;
    } assets;
    std::promise<std::thread::id> reader;
    const auto picture = std::make_shared<Picture>(
        "hero", [&] { return reader.set_value(std::this_thread::get_id()), engine::Error{"damaged"}; });
    const auto body = std::make_shared<const engine::Sprite>(engine::Sprite{"body", picture, 0, 0, 1, 1});
    // The slot "hat" has no sprite and comes first, so an empty slot must not keep the body behind
    // it from being read.
    assets.hero.slots = {{.name = "hat"}, {.name = "body", .setup = engine::Attachment{.sprite = body}}};
    engine.SetAssets(&assets);

    // The unknown name comes first for the same reason: its null skeleton has to be passed over
    // and the hero still read.
    DecodeFiguresBeside({"nobody", "hero"});
    EXPECT_NE(reader.get_future().get(), std::this_thread::get_id());
    engine::StaticState::ForgetAll();  // waits for what still goes on
}

TEST_F(ImageComponentsTest, ColourAndAlphaComeFromTwoPictures) {
    // Both pictures are two pixels of four bytes each, with alpha last. The joined picture takes
    // the first three bytes from the colour and the fourth from the alpha picture: 255, 0, 0 with
    // 10, then 0, 255, 0 with 200.
    const auto colour = std::make_shared<Picture>(Pixels{2, 1, {255, 0, 0, 255, 0, 255, 0, 255}});
    const auto alpha = std::make_shared<Picture>(Pixels{2, 1, {0, 0, 0, 10, 0, 0, 0, 200}});
    const auto sprite = std::make_shared<const engine::Sprite>(engine::Sprite{"both", colour, 0, 0, 2, 1});
    auto* image = Node::Create("image")->Add<AlphaChannelSplitableImage>();
    image->SetCloneFromSplitDefaultMaterial(true);
    image->SetSpriteRGB(sprite);
    EXPECT_EQ(image->GetSprite(), nullptr) << "there is no colour picture yet";
    image->SetTextureRGB(colour);
    image->SetTextureAlpha(alpha);
    // The earlier call came before the textures and left no sprite, so it is made again now that
    // both are there.
    image->SetSpriteRGB(sprite);
    ASSERT_TRUE(image->GetSprite());
    const auto joined = image->GetSprite()->picture->GetPixels();
    EXPECT_THAT(std::vector(joined->bytes.begin(), joined->bytes.end()), testing::ElementsAre(255, 0, 0, 10, 0, 255, 0, 200));
    // This sprite lies on the alpha picture instead of the colour picture that was set, so it is
    // refused and the image ends up without a sprite.
    image->SetSpriteRGB(std::make_shared<const engine::Sprite>(engine::Sprite{"foreign", alpha, 0, 0, 2, 1}));
    EXPECT_EQ(image->GetSprite(), nullptr);
}

}  // namespace
}  // namespace game
