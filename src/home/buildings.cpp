#include "home/buildings.h"

#include <algorithm>
#include <map>

#include "app/app_state.h"
#include "app/fixed_rules.h"
#include "app/texts.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "proto/store_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Gates = FeatureGates;

int32_t FindLevelOfFirstMachine() {
    int32_t first = 0;
    for (const auto& machine : GetAllConfigs<Torvane::Game::PBFruitMachineConfig>())
        if (first == 0 || machine.activateneedplayerlevel() < first)
            first = machine.activateneedplayerlevel();
    return first;
}

constexpr Building BUILDINGS[] = {
    {.type = ViewItemType::HomeButton_PVP,
     .node = "pvp",
     .place = Place::Tournament,
     .isOpen = &Gates::IsFunctionOpen_Tournament,
     .closedTip = "tips.function.open.tournament",
     .changesGround = true},
    {.type = ViewItemType::HomeButton_Guild,
     .node = "guild",
     .place = Place::Guild,
     .isOpen = &Gates::IsFunctionOpen_Guild,
     .closedTip = "tips.function.open.guild",
     .changesGround = true},
    {.type = ViewItemType::HomeButton_Market,
     .node = "market",
     .place = Place::Market,
     .isOpen = &Gates::IsFunctionOpen_Market,
     .closedTip = "tips.function.open.market"},
    {.type = ViewItemType::HomeButton_Event,
     .node = "event",
     .place = Place::Events,
     .isOpen = &Gates::IsFunctionOpen_DarkRush,
     .closedTip = "tips.function.levelLimited",
     .closedTipNumber = 25,
     .hasBottomBar = true,
     .changesGround = true},
    {.type = ViewItemType::HomeButton_Rune,
     .node = "rune",
     .place = Place::RuneMine,
     .isOpen = &Gates::IsFunctionOpen_RuneMine,
     .closedTip = "homemap.rune.notOpen",
     .closedTipNumber = FixedRules::STARS_FOR_RUNES,
     .hasBottomBar = true,
     .changesGround = true},
    {.type = ViewItemType::HomeButton_FruitMachine,
     .node = "fruitMachine",
     .place = Place::FruitMachine,
     .isOpen = &Gates::IsFunctionOpen_FruitMachine,
     .closedTip = "homemap.fruitMachine.functionOpen",
     .findTipNumber = &FindLevelOfFirstMachine,
     .hasBottomBar = true,
     .changesGround = true},
    {.type = ViewItemType::HomeButton_Olaf, .node = "olaf", .place = Place::StepsAndBody},
    {.type = ViewItemType::HomeButton_Book,
     .node = "book",
     .place = Place::Book,
     .isOpen = &Gates::IsFunctionOpen_Pet,
     .closedTip = "tips.function.open.pet"},
    {.type = ViewItemType::HomeButton_TowerBody,
     .node = "bg_tower",
     .place = Place::StepHistory,
     .isOpen = &Gates::IsFunctionOpen_HealthHistory,
     .closedTip = "healthmap.history.notOpen"},
};

constexpr std::pair<int32_t, ViewItemType> BADGES[] = {
    {BadgeID::HomeButton_PVP_NEW, ViewItemType::HomeButton_PVP},
    {BadgeID::HomeButton_Market_Hero_NEW, ViewItemType::HomeButton_Market},
    {BadgeID::HomeButton_Market_Equipment_NEW, ViewItemType::HomeButton_Market},
    {BadgeID::HomeButton_Guild_NEW, ViewItemType::HomeButton_Guild},
    {BadgeID::HomeButton_Health_NEW, ViewItemType::HomeButton_Olaf},
    {BadgeID::HomeButton_Mining_NEW, ViewItemType::HomeButton_Rune},
    {BadgeID::HomeButton_Event_NEW, ViewItemType::HomeButton_Event},
    {BadgeID::HomeButton_Market_Guild_NEW, ViewItemType::HomeButton_Market},
    {BadgeID::HomeButton_Market_New, ViewItemType::HomeButton_Market},
    {BadgeID::HomeButton_History_New, ViewItemType::HomeButton_TowerBody},
    {BadgeID::HomeButton_FruitMachine_New, ViewItemType::HomeButton_FruitMachine},
    {BadgeID::HomeButton_Book_New, ViewItemType::HomeButton_Book},
    {BadgeID::HomeButton_Market_Skin_NEW, ViewItemType::HomeButton_Market},
};

std::multimap<ViewItemType, std::function<bool()>>& GetRules() {
    static std::multimap<ViewItemType, std::function<bool()>> s_rules;
    return s_rules;
}

void ShowTips(const char* key, int32_t number) {
    Dialogs::Current().ShowTips(number ? GetText(key, number) : GetText(key));
}

}  // namespace

std::span<const Building> Building::All() { return BUILDINGS; }

const Building* Building::Find(ViewItemType type) {
    const auto* found = std::ranges::find(BUILDINGS, type, &Building::type);
    return found == std::end(BUILDINGS) ? nullptr : found;
}

bool Building::Visit() const {
    if (!IsOpen()) {
        ShowTips(closedTip, findTipNumber ? findTipNumber() : closedTipNumber);
        return false;
    }
    if (place == Place::Tournament && AppState::runningMode != AppRunningMode::NormalMode) {
        ShowTips("rpg.common.offline", 0);
        return false;
    }
    return Door::Enter(place);
}

BuildingBadge::BuildingBadge(ViewItemType building, std::function<bool()> isShown) {
    GetRules().emplace(building, std::move(isShown));
}

bool BuildingBadge::IsShown(ViewItemType building) {
    const auto [first, last] = GetRules().equal_range(building);
    return std::any_of(first, last, [](const auto& rule) { return rule.second(); });
}

ViewItemType BuildingBadge::FindBuilding(int32_t badgeId) {
    const auto* badge = std::ranges::find(BADGES, badgeId, &std::pair<int32_t, ViewItemType>::first);
    return badge == std::end(BADGES) ? ViewItemType::None : badge->second;
}

}  // namespace game
