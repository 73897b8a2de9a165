#pragma once
#include <cstdint>

#include "engine/base/trackable.h"
#include "player/user_context.h"

namespace engine {
class Node;
}

namespace game {

class BattleModel;

// What a page that points into a battle is opened with.
struct BattleLesson {
    static constexpr const char *TARGET = "Target", *IS_AUTO = "IsAuto";
};

// How battles are fought, explained on the first three stages while the first tour lasts: one goes by itself,
// in one the player chooses whom a skill hits, and in one he finds the button that lets them go by
// themselves.
class BattleLessons : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Before anybody takes the field.
    void StartBattleTutorialLogic(int32_t checkStageId, BattleModel& battleModel);
    // A skill waits for the player to choose this one. He is told what to do once in a battle, and shown each
    // time.
    void StartBattleSkillTutorial(int32_t checkStageId, engine::Node& target);
    // True when the fight has to wait: it goes on when he has pressed the button.
    bool StartBattleAutoTutorial(int32_t checkStageId) const;

  private:
    bool IsLesson(int32_t stageId, int32_t lessonStageId) const;

    bool m_isSkillExplained = false;
};

}  // namespace game
