/*
 * Decides when the quest tabs and the quest button of the home screen show a badge: the rules ask
 * the quest controller for claimable quests, and the button's rule also takes in the new-quest
 * flag and the daily health tab.
 */
#include "app/badge_rule.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/user_model.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"

namespace game {
namespace {

bool CanClaim(int32_t kind) { return player<QuestController>().GetSubmitableQuestCount(kind) > 0; }

const BadgeRule s_main(BadgeType::Quest_Tab_Mainline, [] { return CanClaim(QuestKind::NORMAL_QUEST); });
const BadgeRule s_dailyQuests(BadgeType::Quest_Tab_Daily, [] { return CanClaim(QuestKind::DAILY_QUEST); });
const BadgeRule s_weeklyQuests(BadgeType::Quest_Tab_Weekly, [] { return CanClaim(QuestKind::WEEKLY_QUEST); });

// New quests, or anything to collect behind an open tab.
const BadgeRule s_questButton(BadgeType::Home_Button_Quest, [] {
    // Main quests need no gate here; daily and weekly ones count only while their function is
    // open.
    const FeatureGates& gates = player<FeatureGates>();
    return AppState::CurrentUserContext()->model().flagModel.showNew_QuestRefresh ||
           BadgeRule::IsShown(BadgeType::Quest_Tab_DailyHealth) || CanClaim(QuestKind::NORMAL_QUEST) ||
           (gates.IsFunctionOpen_DailyTask() && CanClaim(QuestKind::DAILY_QUEST)) ||
           (gates.IsFunctionOpen_WeekTask() && CanClaim(QuestKind::WEEKLY_QUEST));
});

}  // namespace
}  // namespace game
