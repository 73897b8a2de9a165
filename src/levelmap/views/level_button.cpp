#include "levelmap/views/level_button.h"

#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "engine/ui/world_graphic.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "proto/levelmap_config.pb.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

using engine::SpriteView;

constexpr const char *ICON = "icon", *LOCK = "icon/lock", *STARS = "stars", *FLAG = "flag",
                     *NUMBER = "number", *NUMBER_TEXT = "number/Text";

}  // namespace

void LevelButton::OnCreate() {
    if (auto* icon = GetNode().Find<SpriteView>(ICON)) targetRenderers.emplace_back(icon);
}

void LevelButton::UpdateContent(const Torvane::Game::PBStageConfig& stageConfig) {
    m_stageId = stageConfig.stageid();
    StageProgress& progress = player<StageProgress>();
    const bool isOpen = progress.IsMapStageOpen(m_stageId);
    isDisable = !isOpen;
    if (auto* icon = GetNode().Find<SpriteView>(ICON))
        icon->SetSprite(isOpen ? IconLookups::GetLevelDifficultyNodeSprite(stageConfig)
                               : SpriteCache::GetSprite("stage_locked"));
    ShowPart(LOCK, !isOpen);
    if (auto* lock = GetNode().Find<SpriteView>(LOCK))
        lock->SetSprite(IconLookups::GetLevelDifficultyNodeLockSprite(m_stageId / 10000));
    ShowNumber(stageConfig, isOpen);
    const StageModel* won = progress.GetStageModel(m_stageId);
    if (auto* stars = GetNode().Find<SpriteView>(STARS)) {
        stars->GetNode().SetActive(won);
        if (won) stars->SetSprite(IconLookups::GetLevelMapStageStarSprite(won->starCount));
    }
    // It calls him on, whichever stage he has just fought again.
    ShowPart(FLAG, isOpen && m_stageId == progress.GetNextStage(StageProgress::GetDifficultyOf(m_stageId)));
}

void LevelButton::SetDefaultUnlockContent(const Torvane::Game::PBStageConfig& stageConfig) {
    if (!isDisable) return;
    isDisable = false;
    if (auto* icon = GetNode().Find<SpriteView>(ICON))
        icon->SetSprite(IconLookups::GetLevelDifficultyNodeSprite(stageConfig));
    ShowPart(LOCK, false);
    ShowNumber(stageConfig, true);
}

void LevelButton::ShowNumber(const Torvane::Game::PBStageConfig& stageConfig, bool isOpen) {
    ShowPart(NUMBER, isOpen);
    SetText(NUMBER_TEXT, stageConfig.stageshoworder());
}

void LevelButton::OnPointerClick(engine::PointerEvent& event) {
    BaseSceneButton::OnPointerClick(event);
    if (engine::Node* icon = GetNode().Find(ICON)) SpringFromTap(*icon);
    if (onAppendClick) onAppendClick();
    if (onClick) onClick(m_stageId);
}

static const engine::RegisterComponent s_levelButton = engine::ComponentFields<LevelButton>("LevelButton");

}  // namespace game
