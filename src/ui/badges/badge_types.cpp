/*
 * Finds the badge type for a home screen button through a fixed switch, and the button's name
 * through EnumExtension. It keeps no state.
 */
#include "ui/badges/badge_types.h"

#include "app/enum_extension.h"
#include "assets/view_item_type.h"
#include "engine/base/log.h"

namespace game {

// A specialization has to stand before the first use of EnumRange for this type, so keep it above
// the functions.
template <>
struct EnumRange<ViewItemType> {
    static constexpr int32_t FROM = 0;
    static constexpr int32_t TO = 256;
};

std::string_view BadgeTypes::GetName(ViewItemType type) { return EnumExtension::ToNameString(type); }

// The names on both sides don't always match: Home gives Home_Button_Village, Task gives
// Home_Button_Quest and Mail gives Home_Button_Email. A new button with a badge needs a case of
// its own here.
BadgeType BadgeTypes::GetBadgeType(ViewItemType type) {
    switch (type) {
        case ViewItemType::Home:
            return BadgeType::Home_Button_Village;
        case ViewItemType::Hero:
            return BadgeType::Home_Button_Hero;
        case ViewItemType::Pet:
            return BadgeType::Home_Button_Pet;
        case ViewItemType::Task:
            return BadgeType::Home_Button_Quest;
        case ViewItemType::Shop:
            return BadgeType::Home_Button_Shop;
        case ViewItemType::Adventure:
            return BadgeType::Home_Button_Adventure;
        case ViewItemType::Setting:
            return BadgeType::Home_Button_Setting;
        case ViewItemType::Forum:
            return BadgeType::Home_Button_Forum;
        case ViewItemType::Mail:
            return BadgeType::Home_Button_Email;
        case ViewItemType::MonthCard:
            return BadgeType::Home_Button_MonthCard;
        case ViewItemType::InviteCode:
            return BadgeType::Home_Button_InviteCode;
        default:
            // The error is only logged; the caller goes on with BadgeType::None.
            engine::LogError(fmt::format("GetBadgeType not support:{}", GetName(type)));
            return BadgeType::None;
    }
}

}  // namespace game
