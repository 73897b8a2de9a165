#include "levelmap/views/level_map_ui_page.h"

#include <fmt/format.h>

#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "levelmap/land_coins.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_progress.h"
#include "levelmap/star_rewards.h"
#include "levelmap/views/level_map_page.h"
#include "player/feature_gates.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using Torvane::Game::PBStageStarAwardConfig;

constexpr int DIFFICULTIES = 4;
constexpr const char *UP = "land/up", *DOWN = "land/down", *MODE = "land/mode", *MODES = "modes";
constexpr const char *STARS = "right/stars", *COLLECT = "right/collect";
constexpr engine::Color BRIGHT{255, 255, 255, 255}, DARK{128, 128, 128, 255};

std::string Mode(int32_t difficulty) { return fmt::format("modes/mode_{}", difficulty); }
std::string Read(const char* key) { return LocalizationService::Instance().Get(key); }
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

void LevelMapUIPage::OnActivate() {
    BasePage::OnActivate();
    const auto bind = [this](const std::string& path, const engine::Delegate<void()>& clicked) {
        if (auto* button = FindPart<ButtonCom>(path)) button->GetOnClick().Add(clicked);
    };
    bind(UP, [this] { MoveToLand(1); });
    bind(DOWN, [this] { MoveToLand(-1); });
    bind(MODE, engine::Delegate<void()>::To<&LevelMapUIPage::ToggleDifficulties>(this));
    for (int32_t difficulty = 1; difficulty <= DIFFICULTIES; ++difficulty)
        bind(Mode(difficulty), [this, difficulty] { ChooseDifficulty(difficulty); });
    bind(STARS, engine::Delegate<void()>::To<&LevelMapUIPage::ClaimStars>(this));
    bind(COLLECT, engine::Delegate<void()>::To<&LevelMapUIPage::CollectAll>(this));
    for (const MessageType change :
         {MessageType::StagePassed, MessageType::View_UpdateBadge, MessageType::View_Select_Language,
          MessageType::LevelMap_CollectCurrencyGenerator})
        MessageCenter::AddListener(change, MessageEvent::To<&LevelMapUIPage::OnChanged>(this));
    MessageCenter::AddListener(MessageType::Battle_FightPrepare,
                               MessageEvent::To<&LevelMapUIPage::OnFightPrepare>(this));
    MessageCenter::AddListener(MessageType::Battle_FightComplete,
                               MessageEvent::To<&LevelMapUIPage::OnFightComplete>(this));
}

void LevelMapUIPage::OnFightComplete(Message&) {
    root()->SetActive(true);
    UpdateContents();
}

void LevelMapUIPage::OnDeactivate() {
    BasePage::OnDeactivate();
    MessageCenter::RemoveListener(this);
    std::vector<ButtonCom*> buttons;
    root()->CollectBelow(buttons, true);
    for (ButtonCom* button : buttons) button->GetOnClick().RemoveAll();
}

void LevelMapUIPage::PageDidAppear() {
    BasePage::PageDidAppear();
    UpdateContents();
}

void LevelMapUIPage::UpdateContents() {
    const LevelMapPage* map = GetMap();
    if (!map) return;
    if (auto* name = FindPart<engine::Text>("land/name"))
        name->SetText(IconLookups::GetStageGroupName(map->ShownLand()));
    if (auto* mode = FindPart<engine::Image>(MODE))
        mode->SetSprite(IconLookups::GetLevelDifficultyModeSprite(map->Difficulty(), false));
    const FeatureGates& gates = player<FeatureGates>();
    for (const char* arrow : {UP, DOWN})
        if (engine::Node* button = FindPart(arrow)) button->SetActive(gates.IsFunctionOpen_SelectGroup());
    for (int32_t difficulty = 1; difficulty <= DIFFICULTIES; ++difficulty)
        if (auto* button = FindPart<engine::Image>(Mode(difficulty)))
            button->SetColor(difficulty <= GetOpenDifficulties() ? BRIGHT : DARK);
    if (engine::Node* collect = FindPart(COLLECT)) collect->SetActive(gates.IsFunctionOpen_CollectAll());
    UpdateStars(map->Difficulty());
}

void LevelMapUIPage::UpdateStars(int32_t difficulty) {
    engine::Node* button = FindPart(STARS);
    if (!button) return;
    const PBStageStarAwardConfig* gift = FindNextGift(difficulty);
    button->SetActive(gift && player<FeatureGates>().IsFunctionOpen_StarReward());
    if (!gift) return;
    if (auto* text = button->Find<engine::Text>("back/Text"))
        text->SetText(
            fmt::format("{}/{}", player<StageProgress>().GetTotalStars(difficulty), gift->needstars()));
    if (engine::Node* badge = button->Find("badge"))
        badge->SetActive(player<StarRewards>().CanClaim(gift->stagestarawardid()));
}

// ----------------------------------------------------------------------------------------------------- taps

void LevelMapUIPage::MoveToLand(int steps) {
    if (LevelMapPage* map = GetMap()) map->MoveToLand(steps);
    UpdateContents();
}

void LevelMapUIPage::ToggleDifficulties() {
    if (engine::Node* modes = FindPart(MODES)) modes->SetActive(!modes->IsActive());
}

void LevelMapUIPage::ChooseDifficulty(int32_t difficulty) {
    if (difficulty > GetOpenDifficulties())
        return TinyTipsPage::ShowTips(StringCustomFormat::CustomFormat(
            Read("stage.mode.locked"), StageProgress::GetStageDifficultName(difficulty - 1)));
    ToggleDifficulties();
    if (LevelMapPage* map = GetMap()) map->ShowDifficulty(difficulty);
    UpdateContents();
}

void LevelMapUIPage::ClaimStars() {
    const LevelMapPage* map = GetMap();
    const PBStageStarAwardConfig* gift = map ? FindNextGift(map->Difficulty()) : nullptr;
    if (!gift) return;
    if (player<StarRewards>().CanClaim(gift->stagestarawardid()))
        return player<StarRewards>().ClaimStarReward(gift->stagestarawardid());
    TinyTipsPage::ShowTips(StringCustomFormat::CustomFormat(Read("stage.stars.missing"), gift->needstars()));
}

void LevelMapUIPage::CollectAll() {
    LandCoins& lands = player<LandCoins>();
    const std::vector<int32_t> producing = lands.GetProducingLands();
    if (std::ranges::any_of(producing, [&](int32_t land) { return lands.HasSomethingToCollect(land); }))
        return lands.CollectAllGroups();
    TinyTipsPage::ShowTips(Read("stage.collect.nothing"));
}

static const engine::RegisterComponent s_page = engine::ComponentFields<LevelMapUIPage>("LevelMapUIPage");

}  // namespace game
