#pragma once
#include <cstdint>
#include <functional>
#include <optional>

#include "app/badge_type.h"

namespace game {

class Message;

// Says whether something waits for the player, so that a red dot shows it wherever that is of use. The
// feature concerned declares it in one of its .cpp files, once for each type:
//
//   static const BadgeRule s_mail(BadgeType::Home_Button_Email, [] { return player<Flags>().showNew_Mail; });
//
// and, when its answer changes, calls BadgeRule::Refresh(BadgeType::Home_Button_Email).
class BadgeRule {
  public:
    // Some badges stand for one thing of many, such as a hero, and a message says which one has changed.
    struct Question {
        int32_t userData = 0;  // of the badge: a hero, a pet, a place in the team
        const Message* message = nullptr;
    };
    // No answer leaves the dot as it is.
    using Answer = std::optional<bool>;

    BadgeRule(BadgeType type, std::function<bool()> isShown);
    BadgeRule(BadgeType type, std::function<Answer(const Question&)> rule);
    BadgeRule(const BadgeRule&) = delete;
    ~BadgeRule();  // the type has no rule any more

    // Nothing for a type without a rule, or while nobody has signed in.
    static Answer Ask(BadgeType type, const Question& question);
    static bool IsShown(BadgeType type) { return Ask(type, {}).value_or(false); }
    // Lets all badges of this type ask again.
    static void Refresh(BadgeType type);
    // The same for what the home map marks: a building, or the way to adventures. Takes a BadgeID.
    static void RefreshHome(int32_t badgeId);

  private:
    const BadgeType m_type;
};

}  // namespace game
