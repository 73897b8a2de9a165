#include "ads/page_paths.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "startup/app_prompts.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"

namespace game {
namespace {

class AttAlertPageTest : public PagesFixture<HeroesFixture> {
  protected:
    void WatchFilm() {
        AttController::CheckAttAlertPageDisplay([this] { ++films; });
        page.Rest();
    }

    const PageOnScreen page{engine, PagePaths::AttAlert};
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
        page.Tap(std::string("background/buttons/") + button);
        EXPECT_FALSE(page.IsOpen());
        EXPECT_EQ(films, 1);
        WatchFilm();
        EXPECT_EQ(films, 2);
        EXPECT_FALSE(page.IsOpen());
    }
}

TEST_F(AttAlertPageTest, OtherPhonesNeverAsk) {
    device.facts.platform = "Android";
    WatchFilm();
    EXPECT_EQ(films, 1);
}

}  // namespace
}  // namespace game
