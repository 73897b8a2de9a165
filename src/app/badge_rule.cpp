#include "app/badge_rule.h"

#include <map>

#include "app/app_state.h"
#include "app/identifies.h"
#include "app/message_center.h"

namespace game {
namespace {

using Rule = std::function<BadgeRule::Answer(const BadgeRule::Question&)>;

std::map<BadgeType, Rule>& GetAll() {
    static std::map<BadgeType, Rule> s_all;
    return s_all;
}

}  // namespace

BadgeRule::BadgeRule(BadgeType type, std::function<bool()> isShown)
    : BadgeRule(type, [isShown = std::move(isShown)](const Question&) -> Answer { return isShown(); }) {}

BadgeRule::BadgeRule(BadgeType type, Rule rule) : m_type(type) { GetAll()[type] = std::move(rule); }
BadgeRule::~BadgeRule() { GetAll().erase(m_type); }

BadgeRule::Answer BadgeRule::Ask(BadgeType type, const Question& question) {
    const auto rule = GetAll().find(type);
    if (rule == GetAll().end() || !AppState::CurrentUserContext()) return {};
    return rule->second(question);
}

void BadgeRule::Refresh(BadgeType type) {
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_UpdateBadge).Add(Identifies::BADGE_TYPE, type));
}

void BadgeRule::RefreshHome(int32_t badgeId) {
    MessageCenter::SendMessage(TypableMessage(MessageType::UpdateBadge).Add(Identifies::BADGE_ID, badgeId));
}

}  // namespace game
