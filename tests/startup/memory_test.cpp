#include <sanitizer/allocator_interface.h>

#include "engine/draw/painter.h"
#include "engine/draw/picture_room.h"
#include "engine/ui/scene_view.h"
#include "home/door.h"
#include "home/page_paths.h"
#include "tests/startup/startup_fixture.h"

namespace game {
namespace {

int GetMegabytes() { return int(__sanitizer_get_current_allocated_bytes() >> 20); }
// Other tests leave pictures behind, too.
int GetMegabytesWithoutPictures() {
    engine::PictureRoom::MakeRoom(0);
    return GetMegabytes();
}

// Phones end a large app as soon as nobody sees it.
class MemoryTest : public StartupTest {
  protected:
    // Opens it, looks at it, and comes back.
    void Visit(Place place) {
        const std::vector<PageMeta> before = PageManager::openedPages();
        Door::Enter(place);
        Look();
        while (PageManager::openedPages().size() > before.size()) PageManager::CloseTopestPage();
        Look();
    }
    void Look() {
        for (int i = 0; i < 5; ++i) {
            engine.Frame(0.05);
            if (view.Draw(*painter)) painter->Present();
        }
    }

    const int atFirst = GetMegabytesWithoutPictures();
    engine::SceneView view{engine.GetScene()};
    std::unique_ptr<engine::Painter> painter = engine::Painter::ForPicture(750, 1334);
};

TEST_F(MemoryTest, WhoeverHasSeenAllPlacesHoldsNoMoreThanThePicturesOfAFew) {
    constexpr int ALL_BUT_PICTURES = 60, PICTURES = int(engine::PictureRoom::SIZE >> 20);
    Agree();
    RunUntil([] { return PageManager::IsPageOpened(PagePaths::HomeUI); });
    for (const Place place :
         {Place::Heroes,   Place::Quests,        Place::Guild,     Place::Market,      Place::Pets,
          Place::Mail,     Place::Pass,          Place::Book,      Place::RuneMine,    Place::Tournament,
          Place::Events,   Place::FruitMachine,  Place::HealthMap, Place::StepHistory, Place::StepsAndBody,
          Place::Settings, Place::NewcomerGifts, Place::GearBag,   Place::RuneBag,     Place::HowToPlay}) {
        Visit(place);
        EXPECT_LT(GetMegabytes() - atFirst, PICTURES + ALL_BUT_PICTURES) << "after place " << int(place);
    }
    EXPECT_LT(GetMegabytesWithoutPictures() - atFirst, PICTURES / 2 + ALL_BUT_PICTURES)
        << "as in the background";
}

}  // namespace
}  // namespace game
