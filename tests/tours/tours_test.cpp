#include <fstream>
#include <numeric>

#include "app/localization_service.h"
#include "app/texts.h"
#include "engine/input/keyboard.h"
#include "native/desktop_phone.h"
#include "tests/startup/startup_fixture.h"
#include "tours/tour.h"
#include "tours/translated_words.h"

namespace game {
namespace {

namespace fs = std::filesystem;

std::vector<std::string> ListTours() {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator("tests/tours"))
        if (entry.path().extension() == ".txt") names.push_back(entry.path().stem());
    std::sort(names.begin(), names.end());
    return names;
}

struct Phone {
    int width, height;
    const char* language;
};
constexpr Phone PHONES[] = {{375, 667, "English"}, {375, 812, "Japanese"},
                            {375, 667, "Korean"},  {500, 667, "Chinese_Hant"},
                            {375, 812, "English"}, {375, 875, "Chinese_Hans"}};

// Each tour begins with a new player. His phone is always the same one, which the tour's name picks: together
// they see the game on all screens and in all languages.
class ToursTest : public StartupTest, public testing::WithParamInterface<std::string> {
  protected:
    ToursTest() {
        const std::string name = GetParam();
        const Phone& phone = PHONES[size_t(std::accumulate(name.begin(), name.end(), 0)) % std::size(PHONES)];
        device.facts.screenWidth = phone.width;
        device.facts.screenHeight = phone.height;
        device.facts.systemLanguage = phone.language;
        device.SetUtcTicks(Tour::GetFirstMorning());
    }
};

TEST_P(ToursTest, GetsThrough) {
    engine.GetKeyboard().GetOnKey().Add([](engine::Key key) { DesktopPhone::Current().OnKey(key); });
    Tour tour(engine, device, fs::path("build/tours") / GetParam());
    tour.GetPictures().KeepNone();
    const engine::Result<void> played = tour.Play(fs::path("tests/tours") / (GetParam() + ".txt"));
    EXPECT_TRUE(played) << played.GetError().message;
    EXPECT_THAT(tour.GetPictures().GetFaults(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Tours, ToursTest, testing::ValuesIn(ListTours()),
                         [](const auto& tour) { return tour.param; });

class TourTest : public StartupTest {
  protected:
    std::string Play(const std::string& lines) {
        const fs::path file = folder / "tour.txt";
        fs::create_directories(folder);
        std::ofstream(file) << lines;
        Tour tour(engine, device, folder / "pictures");
        const engine::Result<void> played = tour.Play(file);
        return played ? "" : played.GetError().message.substr(folder.string().size() + 1);
    }
};

TEST_F(TourTest, TouchesWhatAFingerWouldAndTellsWhatItMet) {
    // The terms of a new player cover everything below them.
    EXPECT_EQ(Play("wait rightButton/PriceContent\nsee AlertPage/Title *\nsee rightButton/price Decline\n")
                  .substr(0, 11),
              "tour.txt:3:");
    EXPECT_TRUE(fs::exists(folder / "pictures/failed.png"));
    EXPECT_EQ(Play("# nothing\n\nfly away\n"), "tour.txt:3: fly away: nobody knows how to fly");
}

TEST_F(TourTest, KnowsInEachLanguageWhatItSees) {
    LocalizationService::Instance().SetLanguage(LanguageInfo::Japanese);
    const std::string seen = GetText("GDPRprivacy.moredetails");
    const auto isSeen = [&](const char* wanted) {
        return std::ranges::any_of(TranslateWanted(wanted),
                                   [&](const std::string& each) { return Matches(seen, each); });
    };
    EXPECT_TRUE(isSeen("More *"));
    EXPECT_FALSE(isSeen("Less *"));
}

}  // namespace
}  // namespace game
