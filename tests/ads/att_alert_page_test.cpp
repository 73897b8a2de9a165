#include "ads/page_paths.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "startup/app_prompts.h"
#include "tests/heroes/hero_pages_fixture.h"

namespace game {
namespace {

class AttAlertPageTest : public HeroPagesFixture {
  protected:
    void WatchFilm() {
        AttController::CheckAttAlertPageDisplay([this] { ++films; });
        engine.Frame(0.02);
    }
    void Answer(const std::string& button) {
        BasePage* page = PageManager::GetPage(PagePaths::AttAlert);
        engine::Node* part =
            page ? page->root()->Find("background/buttons/" + button + "/PriceContent") : nullptr;
        ASSERT_TRUE(part) << button;
        engine::PointerInput::Click(*part);
        engine.Frame(0.02);
        EXPECT_FALSE(PageManager::GetPage(PagePaths::AttAlert));
    }

    int films = 0;
};

TEST_F(AttAlertPageTest, PhonesThatAskAboutAdsExplainItOnce) {
    device.facts.platform = "iOS";
    for (const char* button : {"leftbutton", "rightbutton"}) {
        ASSERT_TRUE(AppModels::LoadAppModel());
        AppModels::appModel()->row.attAlertPageDisplayTime = 0;
        films = 0;
        WatchFilm();
        EXPECT_EQ(films, 0) << "he is asked first";
        Answer(button);
        EXPECT_EQ(films, 1);
        WatchFilm();
        EXPECT_EQ(films, 2);
        EXPECT_FALSE(PageManager::GetPage(PagePaths::AttAlert));
    }
}

TEST_F(AttAlertPageTest, OtherPhonesNeverAsk) {
    device.facts.platform = "Android";
    WatchFilm();
    EXPECT_EQ(films, 1);
}

}  // namespace
}  // namespace game
