#include "app/badge_rule.h"
#include "home/buildings.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "store/fruit_machine_controller.h"

namespace game {
namespace {

const FlagModel& Flags() { return AppState::CurrentUserContext()->model().flagModel; }

const BadgeRule s_gear(BadgeType::Market_Tab_Gear,
                       [] { return Flags().badge.IsSet(BadgeID::HomeButton_Market_Equipment_NEW); });
const BadgeRule s_heroes(BadgeType::Market_Tab_Hero,
                         [] { return Flags().badge.IsSet(BadgeID::HomeButton_Market_Hero_NEW); });
const BadgeRule s_guild(BadgeType::Market_Tab_Guild,
                        [] { return Flags().badge.IsSet(BadgeID::HomeButton_Market_Guild_NEW); });
const BadgeRule s_skins(BadgeType::Market_Tab_Skin,
                        [] { return Flags().badge.IsSet(BadgeID::HomeButton_Market_Skin_NEW); });
const BadgeRule s_heroShop(BadgeType::Hero_Tab_Shop, [] { return Flags().isHeroShopRefresh; });

const BuildingBadge s_market(ViewItemType::HomeButton_Market, [] {
    const FeatureGates& gates = player<FeatureGates>();
    const auto isNew = [](int32_t badge) { return Flags().badge.IsSet(badge); };
    return gates.IsFunctionOpen_Market() &&
           (isNew(BadgeID::HomeButton_Market_Equipment_NEW) || isNew(BadgeID::HomeButton_Market_Hero_NEW) ||
            isNew(BadgeID::HomeButton_Market_Skin_NEW) ||
            (isNew(BadgeID::HomeButton_Market_Guild_NEW) && gates.IsFunctionOpen_Guild()));
});

// What a machine gives for nothing, or has given already.
const BadgeRule s_machines(BadgeType::Lottery_FruitMachine,
                           [] { return player<FruitMachineController>().HasNews(); });
const BuildingBadge s_lottery(ViewItemType::HomeButton_FruitMachine, [] {
    return player<FeatureGates>().IsFunctionOpen_FruitMachine() && player<FruitMachineController>().HasNews();
});

}  // namespace
}  // namespace game
