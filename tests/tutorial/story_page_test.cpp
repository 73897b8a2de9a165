#include "app/identifies.h"
#include "engine/input/pointer.h"
#include "engine/ui/text.h"
#include "tests/player/player_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "tutorial/page_paths.h"
#include "tutorial/story_controller.h"
#include "ui/base_page.h"

namespace game {
namespace {

constexpr const char *SCREEN = "BackgroundImage", *WORDS = "Content/dailog/Text";

// The page as it ships, with characters of the game's own.
class StoryPageTest : public PagesFixture<PlayerFixture> {
  protected:
    void SetUp() override {
        tables.Write("PBPlotCharacterConfig",
                     "PlotCharacterID,NormalImageResources\n1,story_wanderer\n13,story_pippa\n");
        PagesFixture::SetUp();
        model().userName = "Robin";
        Keep();
    }

    void Tell(std::vector<DailogTask> tasks, StoryMode mode = StoryMode::BATTLE) {
        UiParams parameters;
        parameters.Set(Identifies::PLOT_TASKS, std::move(tasks));
        parameters.Set("CALLBACK", std::function<void()>([this] { ++ended; }));
        parameters.Set("MODEL", mode);
        PageManager::OpenPage(PagePaths::Story, parameters, true);
    }
    static DailogTask Line(std::string key, int32_t speaker = 0) {
        return {.HighLightCharacterIndex = speaker,
                .EventType = 1,
                .CharacterIds = {13, 1},
                .SubtitleKey = std::move(key),
                .BackgoundReferences = "t"};
    }

    const PageOnScreen story{engine, PagePaths::Story};
    int ended = 0;
};

TEST_F(StoryPageTest, ATouchFinishesALineAndTheNextGoesOn) {
    Tell({Line("A long line, letter by letter"), Line("And another", 1)});
    engine.Frame(0.02);
    EXPECT_THAT(story.Read(WORDS), testing::HasSubstr("<color=#00000000>"));
    story.Tap(SCREEN);
    EXPECT_EQ(story.Read(WORDS), "A long line, letter by letter");
    EXPECT_TRUE(story.IsShown("Content/names/name (1)"));
    story.Tap(SCREEN);
    EXPECT_FALSE(story.IsShown("Content/names/name (1)")) << "the other one speaks";
    EXPECT_EQ(story.Read("Content/names/name (2)/Text"), "Robin");
    story.Tap(SCREEN);
    EXPECT_EQ(ended, 0);
    story.Tap(SCREEN);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(story.IsOpen());
}

TEST_F(StoryPageTest, ThePlayersNameComesInOnePieceWhateverItIs) {
    model().userName = "<b>Zoë</b>";
    Keep();
    Tell({Line("{0}!")});
    engine.Frame(0.02);
    EXPECT_THAT(story.Read(WORDS), testing::HasSubstr("Zoë"));
    EXPECT_THAT(story.Read(WORDS), testing::Not(testing::HasSubstr("<b>")));
}

TEST_F(StoryPageTest, EndsOnceWhenItIsSkipped) {
    for (const StoryMode mode : {StoryMode::BATTLE, StoryMode::TUTORIAL}) {
        ended = 0;
        Tell({Line("One"), Line("Two")}, mode);
        EXPECT_EQ(story.IsShown("Content/skipBar/skip"), mode == StoryMode::BATTLE);
        if (mode == StoryMode::BATTLE)
            story.Tap("Content/skipBar/skip");
        else
            MessageCenter::SendMessage(TypableMessage(MessageType::CloseUI));  // the phone's back key
        EXPECT_EQ(ended, 1);
        engine.Frame(0.02);
    }
}

TEST_F(StoryPageTest, GoesOnWhatever) {
    DailogTask stranger = Line("Who is that?");
    stranger.CharacterIds = {999, 13};
    stranger.CharacterResrouceIds = {0, 7};  // no such mood
    stranger.BackgoundReferences = "no such picture";
    Tell({stranger});
    EXPECT_FALSE(story.IsShown("Content/characters/character (1)"));
    EXPECT_FALSE(story.IsShown("Content/characters/character (2)"));
    story.Tap(SCREEN);
    story.Tap(SCREEN);
    EXPECT_EQ(ended, 1);
    Tell({});
    EXPECT_EQ(ended, 2);
}

TEST_F(StoryPageTest, AMemoryLeadsToTheNextLine) {
    DailogTask memory = Line("Long ago");
    memory.EventType = 4;
    memory.IllustrationResource = "once_walk";
    DailogTask plain = Line("Then");
    plain.EventType = 4;
    Tell({memory, plain, Line("Today")});
    EXPECT_FALSE(story.IsShown(WORDS)) << "nobody speaks yet";
    story.Tap(SCREEN);
    for (int i = 0; i < 80; ++i) engine.Frame(0.02);
    EXPECT_EQ(story.Read("FrontImage/memory/Text"), "Long ago");
    EXPECT_TRUE(story.IsShown("FrontImage/memory/picture"));
    for (int i = 0; i < 80; ++i) engine.Frame(0.02);
    EXPECT_EQ(story.Read("FrontImage/memory/Text"), "Then");
    EXPECT_FALSE(story.IsShown("FrontImage/memory/picture"));
    for (int i = 0; i < 200; ++i) engine.Frame(0.02);
    EXPECT_EQ(story.Read(WORDS), "Today");
    EXPECT_TRUE(story.IsShown(WORDS));
}

TEST_F(StoryPageTest, WhatThePlayerHasJustDoneIsSeenBeforeAnybodyTalksAboutIt) {
    Tell({Line("Oh! I feel a whole head taller.")}, StoryMode::TUTORIAL);
    engine.Frame(0.02);
    EXPECT_FALSE(story.IsShown(WORDS));
    story.Tap(SCREEN);  // nothing else can be pressed meanwhile
    EXPECT_TRUE(story.IsOpen());
    for (int i = 0; i < 50; ++i) engine.Frame(0.02);
    EXPECT_TRUE(story.IsShown(WORDS));
}

}  // namespace
}  // namespace game
