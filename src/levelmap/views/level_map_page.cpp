#include "levelmap/views/level_map_page.h"

#include "app/audio_manager.h"
#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/camera.h"
#include "engine/ui/world_graphic.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "levelmap/views/level_button.h"
#include "levelmap/views/level_map_node.h"
#include "player/feature_gates.h"
#include "player/stored_rows.h"
#include "player/timed_checks.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/rows/activity_rows.h"
#include "ui/map_camera.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using engine::Vec2;

constexpr const char *CAMERA = "MapCamera", *WORLD = "Nodes";
constexpr float LAND_HEIGHT = 16;   // from one land to the next, in units of the map
constexpr float HALF_LAND = 8.75f;  // of its picture, whose upper edge the next one covers
constexpr Vec2 OUT_OF_SIGHT{-100000, 0};

std::vector<int32_t> GetGroups(int32_t difficulty) {
    std::vector<int32_t> groups;
    if (const auto* row = GetConfig<Torvane::Game::PBStageDifficultyLevelConfig>(difficulty))
        for (const auto& entry : Column(row->stagegroupids())) groups.push_back(entry.value());
    return groups;
}

int32_t GetGroupOf(int32_t stageId) {
    const auto* stage = GetConfig<Torvane::Game::PBStageConfig>(stageId);
    return stage ? stage->stagegroupid() : 0;
}

UserModel& Model() { return AppState::CurrentUserContext()->model(); }
DifficultyModel& Progress(int32_t difficulty) {
    return player<StageProgress>().GetDifficultyModel(difficulty);
}

}  // namespace

std::string LevelMapPage::GetPagePath() const { return PagePaths::LevelMap; }

// ---------------------------------------------------------------------------------------------------- hooks

void LevelMapPage::OnActivate() {
    BasePage::OnActivate();
    const auto listen = [](MessageType type, const MessageEvent& handler) {
        MessageCenter::AddListener(type, handler);
    };
    listen(MessageType::Battle_FightPrepare, MessageEvent::To<&LevelMapPage::OnFightPrepare>(this));
    listen(MessageType::Battle_FightComplete, MessageEvent::To<&LevelMapPage::OnFightComplete>(this));
    listen(MessageType::StagePassed, MessageEvent::To<&LevelMapPage::OnProgressChanged>(this));
}

void LevelMapPage::OnDeactivate() {
    BasePage::OnDeactivate();
    MessageCenter::RemoveListener(this);
}

void LevelMapPage::PageWillAppear() {
    BasePage::PageWillAppear();
    SetShown(true);
    player<TimedChecks>().OnTimerEventHandler(TimerTypes::STAMINA_RECOVERY);
    if (m_difficulty)
        UpdateContents();
    else
        ShowDifficulty(std::max(Model().lastSelectedDifficulty, 1));
}

void LevelMapPage::PageWillDisappear() {
    BasePage::PageWillDisappear();
    SetShown(false);
}

// Hidden, the map is only moved away: its camera would go on drawing it.
void LevelMapPage::SetShown(bool isShown) {
    std::vector<engine::TouchArea*> areas;
    GetNode().CollectBelow(areas, true);
    for (engine::TouchArea* area : areas) area->SetEnabled(isShown);
    if (auto* camera = FindPart<engine::Camera>(CAMERA)) camera->SetEnabled(isShown);
}

// ------------------------------------------------------------------------------------------------- contents

std::vector<LevelMapNode*> LevelMapPage::GetLands() {
    std::vector<LevelMapNode*> lands;
    GetNode().CollectBelow(lands, true);
    return lands;
}

LevelMapNode* LevelMapPage::GetLevelMapNode(int32_t stageGroupId) {
    const std::vector<LevelMapNode*> lands = GetLands();
    const auto found = std::ranges::find(lands, stageGroupId, &LevelMapNode::StageGroupId);
    return found == lands.end() ? nullptr : *found;
}

void LevelMapPage::ShowDifficulty(int32_t difficulty) {
    m_difficulty = difficulty;
    UpdateContents();
    ShowLand(Progress(difficulty).lastSelectedGroupId);
}

void LevelMapPage::UpdateContents() {
    const std::vector<int32_t> groups = GetGroups(m_difficulty);
    const std::vector<LevelMapNode*> lands = GetLands();
    for (size_t i = 0; i < std::min(groups.size(), lands.size()); ++i)
        lands[i]->UpdateContent(groups[i],
                                engine::Delegate<void(int32_t)>::To<&LevelMapPage::OnStageClicked>(this));
    LimitCamera();
}

// He sees the lands that he has reached.
void LevelMapPage::LimitCamera() {
    auto* camera = FindPart<MapCamera>(CAMERA);
    if (!camera) return;
    const std::vector<int32_t> groups = GetGroups(m_difficulty);
    const auto reached = std::ranges::find(groups, GetGroupOf(Progress(m_difficulty).currentStageId));
    const auto last = reached == groups.end() ? 0 : reached - groups.begin();
    const auto* lens = camera->GetNode().Get<engine::Camera>();
    const float toEdge = lens ? HALF_LAND - lens->GetSize() : 0;
    camera->lowest = -toEdge;
    camera->highest = float(last) * LAND_HEIGHT + toEdge;
    camera->Move({0, 0});
    HideLandsOutOfSight();
}

// Where he stands on it, if he does.
void LevelMapPage::ShowLand(int32_t stageGroupId) {
    LevelMapNode* land = GetLevelMapNode(stageGroupId);
    auto* camera = FindPart<MapCamera>(CAMERA);
    if (!land || !camera) return;
    const LevelButton* stage = land->GetLevelButtonOfStageId(Progress(m_difficulty).currentStageId);
    const float y =
        land->GetNode().GetLocalPosition().y + (stage ? stage->GetNode().GetLocalPosition().y : 0);
    camera->Move(Vec2{0, y - camera->GetNode().GetLocalPosition().y});
    HideLandsOutOfSight();
}

int32_t LevelMapPage::ShownLand() const {
    const engine::Node* camera = GetNode().Find(CAMERA);
    const std::vector<int32_t> groups = GetGroups(m_difficulty);
    if (!camera || groups.empty()) return 0;
    const long place = std::lround(camera->GetLocalPosition().y / LAND_HEIGHT);
    return groups[size_t(std::clamp(place, 0L, long(groups.size()) - 1))];
}

void LevelMapPage::MoveToLand(int steps) {
    const std::vector<int32_t> groups = GetGroups(m_difficulty);
    const auto shown = std::ranges::find(groups, ShownLand());
    const auto place = shown - groups.begin() + steps;
    if (place >= 0 && place < std::ssize(groups)) ShowLand(groups[size_t(place)]);
}

void LevelMapPage::HideLandsOutOfSight() {
    const engine::Node* camera = FindPart(CAMERA);
    if (!camera) return;
    for (LevelMapNode* land : GetLands())
        land->GetNode().SetActive(std::abs(land->GetNode().GetLocalPosition().y -
                                           camera->GetLocalPosition().y) < LAND_HEIGHT + HALF_LAND);
}

void LevelMapPage::OnBeginDrag(engine::PointerEvent& event) { m_previousFinger = event.position; }

void LevelMapPage::OnDrag(engine::PointerEvent& event) {
    if (auto* camera = FindPart<MapCamera>(CAMERA)) camera->Follow(m_previousFinger, event.position);
    m_previousFinger = event.position;
    HideLandsOutOfSight();
}

// ---------------------------------------------------------------------------------------------------- stages

void LevelMapPage::OnStageClicked(int32_t stageId) {
    if (!player<StageProgress>().IsMapStageOpen(stageId)) {
        const std::string text = LocalizationService::Instance().Get("tips.function.stageLimited");
        const std::string mode = StageProgress::GetStageDifficultName(m_difficulty);
        TinyTipsPage::ShowTips(StringCustomFormat::CustomFormat(
            text, mode, FeatureGates::GetStageShowName(Progress(m_difficulty).currentStageId)));
        return;
    }
    DifficultyModel& progress = Progress(m_difficulty);
    progress.currentStageId = stageId;
    progress.lastSelectedGroupId = GetGroupOf(stageId);
    Model().lastSelectedDifficulty = m_difficulty;
    {
        const SaveScope scope(Model().Id);
        SaveRow(Model(), progress);
        SaveUserModelOnly(Model());
    }
    UpdateContents();
    UiParams parameters;
    parameters.Set("StageID", stageId);
    PageManager::OpenPage(PagePaths::PVEBattlePrepare, parameters);
}

// --------------------------------------------------------------------------------------------------- battle

void LevelMapPage::OnFightPrepare(Message&) {
    if (engine::Node* world = FindPart(WORLD)) world->SetLocalPosition(OUT_OF_SIGHT);
}

void LevelMapPage::OnProgressChanged(Message& message) {
    const auto stageId = message.Get<int32_t>("StageId");
    const LevelMapNode* land = GetLevelMapNode(GetGroupOf(stageId));
    if (land && player<StageProgress>().IsLastStageInGroup(stageId)) m_wonLand = land->StageGroupId();
}

void LevelMapPage::OnFightComplete(Message&) {
    if (engine::Node* world = FindPart(WORLD)) world->SetLocalPosition({0, 0});
    UpdateContents();
    if (const int32_t won = std::exchange(m_wonLand, 0)) Run(CelebrateLand(won));
}

engine::Routine LevelMapPage::CelebrateLand(int32_t stageGroupId) {
    LevelMapNode* land = GetLevelMapNode(stageGroupId);
    if (!land) co_return;
    ShowLand(stageGroupId);
    AudioManager::PlayAudio(AudioType::Cleaning);
    co_await land->LiftMist();
    AudioManager::PlayAudio(AudioType::CleaningCompletedPop);
    MessageCenter::SendMessage(TypableMessage(MessageType::View_Purification_PlayCompleted, this));
    ShowLand(GetGroupOf(Progress(m_difficulty).currentStageId));
}

static const engine::RegisterComponent s_page = engine::ComponentFields<LevelMapPage>("LevelMapPage");

}  // namespace game
