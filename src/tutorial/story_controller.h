#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

enum class BattleType : int32_t;

// A line of a story: who stands there in which mood, who speaks, and what is seen with it.
struct DailogTask {
    int32_t HighLightCharacterIndex = 0;
    int32_t EventType = 0;
    int32_t EndType = 0;
    int32_t HueType = 0;
    int32_t PopupEvent = 0;
    std::array<int32_t, 2> CharacterIds{};
    std::array<int32_t, 2> CharacterResrouceIds{};  // their moods
    std::string IllustrationResource;
    std::string SubtitleKey;
    std::string BackgoundReferences;
    double DelayTime = 0;  // in milliseconds
    std::string id;
};

// Why a story is told; only before and after battles it can be skipped.
enum class StoryMode : int32_t { START = 0, BATTLE = 1, TUTORIAL = 2, CLEAR_UP = 3 };

// Tells the stories of the game. Each goes on with what its caller has asked for: when the last line was
// read, or at once when there is nothing to tell.
class StoryController {
  public:
    using Continuation = std::function<void()>;
    static constexpr int32_t RUN_STORY_ID_AT_START_WITHOUT_BATTLE = 10105;
    static constexpr int32_t RUN_STORY_ID_AT_FIRST_BATTLE = 10101;

    // The lines from this one on, in order.
    static std::vector<DailogTask> GenAllTaskOfAPlot(int32_t plotId);

    // A player who hears it for the first time has no name yet, and is drawn into one of two groups that earn
    // differently.
    static void RunStoryAtGameStarting(int32_t plotId, const Continuation& starting,
                                       const Continuation& normal);
    static void RunStoryAtGameFirstBattle(int32_t plotId, const Continuation& next);
    static void RunStoryBefroeBattle(BattleType battleType, int32_t stageId, const Continuation& next);
    static void RunStoryAfterBattle(int32_t stageId, const Continuation& next);
    // When the mist has left a land.
    static void RunStoryInClearAnimation(int32_t stageGroupId, const Continuation& next);
    static void RunStoryAtTutorial(int32_t plotId, const Continuation& next);
    static void RunStoryInTutorialPart2(int32_t plotId, const Continuation& next);

  private:
    static void Run(int32_t plotId, StoryMode mode, const Continuation& next);
};

}  // namespace game
