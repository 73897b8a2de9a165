#include "tutorial/battle_lessons.h"

#include "battle/battle_controller.h"
#include "battle/modes/battle_model.h"
#include "engine/base/log.h"
#include "engine/scene/node.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "tutorial/page_paths.h"
#include "tutorial/story_controller.h"
#include "tutorial/tutorial_identifies.h"
#include "tutorial/tutorial_model.h"

namespace game {

using Ids = TutorialIdentifies;

bool BattleLessons::IsLesson(int32_t stageId, int32_t lessonStageId) const {
    return stageId == lessonStageId && !model().tutorialModel->TutorialFinished;
}

void BattleLessons::StartBattleTutorialLogic(int32_t checkStageId, BattleModel& battleModel) {
    m_isSkillExplained = false;
    if (IsLesson(checkStageId, Ids::GUIDE_EVENT_OPEN_AUTO_BATTLE_ID)) battleModel.isAuto = true;
    if (IsLesson(checkStageId, Ids::GUIDE_EVENT_CLOSE_AUTO_BATTLE_ID)) battleModel.isAuto = false;
}

void BattleLessons::StartBattleSkillTutorial(int32_t checkStageId, engine::Node& target) {
    if (!IsLesson(checkStageId, Ids::GUIDE_EVENT_BATTLE_SKILL_ID)) return;
    const int32_t story = std::exchange(m_isSkillExplained, true) ? 0 : Ids::GUIDE_EVENT_STORY_SKILL_ID;
    StoryController::RunStoryInTutorialPart2(story, [target = engine::Ref<engine::Node>(&target)] {
        ItemMap parameters;
        parameters.Set(BattleLesson::TARGET, target);
        Dialogs::Current().OpenPage(PagePaths::BattleTutorial, parameters, true);
    });
}

bool BattleLessons::StartBattleAutoTutorial(int32_t checkStageId) const {
    if (!IsLesson(checkStageId, Ids::GUIDE_EVENT_BATTLE_AUTO_ID)) return false;
    StoryController::RunStoryInTutorialPart2(Ids::GUIDE_EVENT_STORY_AUTO_ID, [] {
        ItemMap parameters;
        parameters.Set(BattleLesson::IS_AUTO, true);
        Dialogs::Current().OpenPage(PagePaths::BattleTutorial, parameters, true);
        if (Dialogs::Current().IsPageOpen(PagePaths::BattleTutorial)) return;
        engine::LogError("Open tutorial page error!");
        BattleController* controller = BattleController::GetActiveBattleController();
        if (controller) controller->OnContinueBattleAfterIntroduceComplete();  // it would wait for ever
    });
    return true;
}

}  // namespace game
