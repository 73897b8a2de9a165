#include "levelmap/views/level_map_ui_page.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/message_center.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "levelmap/land_coins.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_progress.h"
#include "levelmap/star_rewards.h"
#include "levelmap/views/level_map_page.h"
#include "levelmap/views/star_rewards_alert.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "rewards/views/get_reward_page.h"
#include "storage/config_access.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/item_button.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using Torvane::Game::PBStageStarAwardConfig;

constexpr int DIFFICULTIES = 4;
constexpr const char *UP = "land/up", *DOWN = "land/down", *MODE = "mode", *MODES = "modes";
constexpr const char *STAR_BUTTON = "gifts/stars", *COLLECT_BUTTON = "gifts/collect";
// A picture's place in its round button, whose lower edge is the thicker one.
constexpr engine::Edges INSET{15, 18, 15, 13};
constexpr float CLEARED_SECONDS = 1.8f;
constexpr engine::Color BRIGHT{255, 255, 255, 255}, DARK{128, 128, 128, 255};

std::string Mode(int32_t difficulty) { return fmt::format("modes/mode_{}", difficulty); }
int32_t GetOpenDifficulties() { return AppState::CurrentUserContext()->model().unlockedMaxDifficulty; }

// The next gift of the difficulty that he hasn't had: the one that he can take, or works towards.
const PBStageStarAwardConfig* FindNextGift(int32_t difficulty) {
    for (const PBStageStarAwardConfig& gift : GetAllConfigs<PBStageStarAwardConfig>())
        if (gift.stagedifficultylevel() == difficulty &&
            !player<StarRewards>().IsCollected(gift.stagestarawardid()))
            return &gift;
    return nullptr;
}

}  // namespace

std::string LevelMapUIPage::GetPagePath() const { return PagePaths::LevelMapUI; }

LevelMapPage* LevelMapUIPage::GetMap() {
    return dynamic_cast<LevelMapPage*>(PageManager::GetPage(PagePaths::LevelMap));
}

// ---------------------------------------------------------------------------------------------------- hooks

void LevelMapUIPage::OnCreate() {
    BasePage::OnCreate();
    AddButton(UP, ViewItemType::LEVEL_MAP_UI_SELECT_GROUP_BTN, BadgeType::None, [this] { MoveToLand(1); });
    AddButton(DOWN, ViewItemType::LEVEL_MAP_UI_SELECT_GROUP_BTN, BadgeType::None, [this] { MoveToLand(-1); });
    TurnArrow(UP, 90);
    TurnArrow(DOWN, -90);
    AddButton(STAR_BUTTON, ViewItemType::LEVEL_MAP_UI_COLLECT_STAR_REWARDS_BTN,
              BadgeType::LevelMap_StarReward,
              engine::Delegate<void()>::To<&LevelMapUIPage::ClaimStars>(this));
    AddButton(COLLECT_BUTTON, ViewItemType::LEVEL_MAP_UI_COLLECT_ALL_CURRENCY_BTN, BadgeType::None,
              engine::Delegate<void()>::To<&LevelMapUIPage::CollectAll>(this));
}

void LevelMapUIPage::AddButton(const char* path, ViewItemType type, BadgeType badge,
                               const engine::Delegate<void()>& clicked) {
    engine::Node* place = FindPart(path);
    if (!place) return;
    auto* button = place->Add<ItemButton>();
    const engine::Vec2 size = place->GetSize();
    button->Init(size.x, size.y, badge, INSET);
    button->UpdateContents(SpriteCache::GetButtonIconSprite(type),
                           SpriteCache::GetButtonIconSprite(ViewItemType::LEVEL_MAP_UI_BTN_BG));
    button->onClick().Add(clicked);
    if (engine::Node* label = place->Find("back")) label->SetAsLastSibling();
}

void LevelMapUIPage::TurnArrow(const char* path, float degrees) {
    const auto* button = FindPart<ItemButton>(path);
    if (button && button->icon()) button->icon()->GetNode().SetRotation(degrees);
}

void LevelMapUIPage::OnActivate() {
    BasePage::OnActivate();
    BindClick(MODE, engine::Delegate<void()>::To<&LevelMapUIPage::ToggleDifficulties>(this));
    for (int32_t difficulty = 1; difficulty <= DIFFICULTIES; ++difficulty)
        BindClick(Mode(difficulty), [this, difficulty] { ChooseDifficulty(difficulty); });
    Listen<&LevelMapUIPage::OnChanged>(
        MessageType::StagePassed, MessageType::View_UpdateMaprewards_Models,
        MessageType::View_Select_Language, MessageType::LevelMap_LoadingComplete,
        MessageType::LevelMap_SelectedStageGroupIdChanged, MessageType::LevelMap_UnlockDifficulty);
    Listen<&LevelMapUIPage::OnCollected>(MessageType::LevelMap_CollectCurrencyGenerator);
    Listen<&LevelMapUIPage::OnLandCleared>(MessageType::View_Purification_PlayCompleted);
    Listen<&LevelMapUIPage::OnFightPrepare>(MessageType::Battle_FightPrepare);
    Listen<&LevelMapUIPage::OnFightComplete>(MessageType::Battle_FightComplete);
    UpdateContents();
}

void LevelMapUIPage::OnFightComplete(Message&) {
    root()->SetActive(true);
    UpdateContents();
}

// ------------------------------------------------------------------------------------------------- contents

void LevelMapUIPage::UpdateContents() {
    const LevelMapPage* map = GetMap();
    if (!map || map->Difficulty() == 0) return;
    const FeatureGates& gates = player<FeatureGates>();
    SetText("land/name", IconLookups::GetStageGroupName(map->ShownLand()));
    ShowPart(UP, gates.IsFunctionOpen_SelectGroup() && map->GetLandBeside(1));
    ShowPart(DOWN, gates.IsFunctionOpen_SelectGroup() && map->GetLandBeside(-1));
    ShowPart(COLLECT_BUTTON, gates.IsFunctionOpen_CollectAll());
    UpdateDifficulties(map->Difficulty());
    UpdateStars(map->Difficulty());
}

void LevelMapUIPage::UpdateDifficulties(int32_t shown) {
    if (auto* mode = FindPart<engine::Image>(MODE))
        mode->SetSprite(IconLookups::GetLevelDifficultyModeSprite(shown, false));
    for (int32_t difficulty = 1; difficulty <= DIFFICULTIES; ++difficulty) {
        const bool isOpen = difficulty <= GetOpenDifficulties();
        if (auto* button = FindPart<engine::Image>(Mode(difficulty)))
            button->SetSprite(
                SpriteCache::GetSprite(difficulty == shown ? "row_things_chosen" : "row_things"));
        if (auto* icon = FindPart<engine::Image>(Mode(difficulty) + "/icon"))
            icon->SetColor(isOpen ? BRIGHT : DARK);
        ShowPart(Mode(difficulty) + "/lock", !isOpen);
        SetText(Mode(difficulty) + "/Text", StageProgress::GetStageDifficultName(difficulty));
    }
}

void LevelMapUIPage::UpdateStars(int32_t difficulty) {
    engine::Node* button = FindPart(STAR_BUTTON);
    if (!button) return;
    const PBStageStarAwardConfig* gift = FindNextGift(difficulty);
    button->SetActive(gift && player<FeatureGates>().IsFunctionOpen_StarReward());
    if (!gift) return;
    if (auto* text = button->Find<engine::Text>("back/Text"))
        text->SetText(
            fmt::format("{}/{}", player<StageProgress>().GetTotalStars(difficulty), gift->needstars()));
}

engine::Routine LevelMapUIPage::ShowCleared() {
    engine::Node* banner = FindPart("cleared");
    if (!banner) co_return;
    banner->SetActive(true);
    co_await engine::Seconds(CLEARED_SECONDS);
    banner->SetActive(false);
}

// ----------------------------------------------------------------------------------------------------- taps

void LevelMapUIPage::MoveToLand(int steps) {
    const LevelMapPage* map = GetMap();
    if (const int32_t land = map ? map->GetLandBeside(steps) : 0)
        MessageCenter::SendMessage(
            TypableMessage(MessageType::LevelMapUI_SelectedStageGroupIdChanged, this).Add("group", land));
}

void LevelMapUIPage::ToggleDifficulties() {
    if (engine::Node* modes = FindPart(MODES)) modes->SetActive(!modes->IsActive());
}

void LevelMapUIPage::ChooseDifficulty(int32_t difficulty) {
    if (difficulty > GetOpenDifficulties())
        return TinyTipsPage::ShowTips(
            GetText("stage.mode.locked", StageProgress::GetStageDifficultName(difficulty - 1)));
    ToggleDifficulties();
    const LevelMapPage* map = GetMap();
    if (map && map->Difficulty() != difficulty)
        MessageCenter::SendMessage(TypableMessage(MessageType::LevelMapUI_SelectedDifficultyChanged, this)
                                       .Add("difficulty", difficulty));
}

void LevelMapUIPage::ClaimStars() {
    if (const LevelMapPage* map = GetMap()) OpenStarRewards(map->Difficulty());
}

void LevelMapUIPage::CollectAll() {
    MessageCenter::SendMessage(TypableMessage(MessageType::LevelMap_ClickCollectAllCurrencyButton, this));
    LandCoins& lands = player<LandCoins>();
    const std::vector<int32_t> producing = lands.GetProducingLands();
    if (std::ranges::any_of(producing, [&](int32_t land) { return lands.HasSomethingToCollect(land); }))
        return lands.CollectAllGroups();
    ShowTips("stage.collect.nothing");
}

// Several lands that are collected at once are told of together.
void LevelMapUIPage::OnCollected(Message& message) {
    const bool isFirst = m_collected.enabledCurrencyTypes().empty();
    const auto earned = message.Get<CurrencyPriceModel>("PriceModel");
    for (const int32_t type : earned.enabledCurrencyTypes())
        m_collected.Set(type, m_collected[type] + std::floor(double(earned[type])));
    if (isFirst) Run(ShowCollected());
}

engine::Routine LevelMapUIPage::ShowCollected() {
    co_await engine::NextFrame();
    const CurrencyPriceModel collected = std::exchange(m_collected, {});
    std::vector<CommonItemModel> rewards;
    for (const int32_t type : collected.enabledCurrencyTypes())
        rewards.push_back({RewardTypeIdentifies::CURRENCY_TYPE, type, collected[type]});
    if (!rewards.empty()) GetRewardPage::Open(std::move(rewards));
}

static const engine::RegisterComponent s_levelMapUIPage =
    engine::ComponentFields<LevelMapUIPage>("LevelMapUIPage");

}  // namespace game
