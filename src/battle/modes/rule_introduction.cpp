/*
 * Points at fighters and explains them before the fight. Begin packs a text for each one
 * introduced, moves him to another layer and sends the pack; Complete restores the layers
 * afterwards. Nothing is remembered in between: both ask WhoIsIntroduced, so the formations must
 * not change between the two calls. When there is nobody to point at, the battle lessons are asked
 * instead, except on the first stage.
 */
#include "battle/modes/rule_introduction.h"

#include <vector>

#include "app/texts.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_model.h"
#include "heroes/hero_controller.h"
#include "tutorial/battle_lessons.h"

namespace game {
namespace {

constexpr int32_t FIRST_STAGE = 10101;      // how to read the field
constexpr int32_t STAGE_WITH_ROWS = 10301;  // how to reach the back row
constexpr int32_t PLACE_IN_THE_BACK = 5;

// Somebody who is pointed at, with the text that goes with him.
struct Introduced {
    // Borrowed from the battle's formations, so it holds no longer than they do.
    const BaseActorModel* actor;
    const char* key;
    IntroduceArrowType arrow;
};

std::vector<Introduced> WhoIsIntroduced(BattleModel& battle) {
    std::vector<Introduced> introduced;
    if (battle.StageID() == FIRST_STAGE) {
        for (const BaseActorModel* actor : battle.UserFormations())
            if (actor->GetConfigID() == HeroController::FIRST_HERO)
                introduced.push_back({actor, "battle.introduce.hero", IntroduceArrowType::TopLeft});
        for (const BaseActorModel* actor : battle.EnemyFormations())
            introduced.push_back({actor, "battle.introduce.monster", IntroduceArrowType::BottomRight});
    } else if (battle.StageID() == STAGE_WITH_ROWS) {
        for (const BaseActorModel* actor : battle.EnemyFormations()) {
            if (actor->GetPosition() != PLACE_IN_THE_BACK) continue;
            introduced.push_back({actor, "battle.introduce.fighting", IntroduceArrowType::TopRight});
            break;
        }
    }
    return introduced;
}

bool CanIntroduce(const BattleModel& battle) {
    return battle.type != BattleType::Test && battle.type != BattleType::Splash;
}

void Introduce(BattleModel& battle, const BaseActorModel* actor, const char* key, IntroduceArrowType arrow) {
    battle.Commands().Pack<BattleIntroduceCommand>(actor, GetText(key), arrow);
}

}  // namespace

bool RuleIntroduction::Begin(BattleModel& battle) {
    if (!CanIntroduce(battle)) return false;
    const std::vector<Introduced> introduced = WhoIsIntroduced(battle);
    const bool isFirst = battle.StageID() == FIRST_STAGE;
    // Concerns no single fighter, hence the null actor. It is packed even if nobody is introduced,
    // which is why the first stage doesn't go on to the lessons below.
    if (isFirst) Introduce(battle, nullptr, "battle.introduce.round", IntroduceArrowType::BottomRight);
    for (const auto& [actor, key, arrow] : introduced) {
        Introduce(battle, actor, key, arrow);
        battle.Commands().Pack<ActorChangeLayerCommand>(*actor, false, false);
    }
    // Nothing has been packed here, so the lesson's answer alone decides whether the fight waits.
    // Without a user context the answer is false and no lesson is looked up.
    if (!isFirst && introduced.empty())
        return AppState::CurrentUserContext() &&
               player<BattleLessons>().StartBattleAutoTutorial(battle.StageID());
    battle.Commands().SendCurrentPackMessage();
    return true;
}

void RuleIntroduction::Complete(BattleModel& battle) {
    if (!CanIntroduce(battle)) return;
    for (const Introduced& who : WhoIsIntroduced(battle))
        battle.Commands().Pack<IBaseCommand>(CommandID::ActorRestoreLayer, who.actor, true);
    battle.Commands().SendCurrentPackMessage();
}

}  // namespace game
