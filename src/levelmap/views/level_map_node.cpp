#include "levelmap/views/level_map_node.h"

#include "engine/scene/component_type.h"
#include "engine/ui/world_graphic.h"
#include "levelmap/stage_progress.h"
#include "levelmap/views/level_button.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Torvane::Game::PBStageConfig;
using Torvane::Game::PBStageGroupConfig;

constexpr const char* LAND = "land";
constexpr engine::Color CLEAR{255, 255, 255, 255}, MIST{196, 196, 222, 255};
constexpr float LIFT_SECONDS = 1.6f;

}  // namespace

void LevelMapNode::UpdateContent(int32_t stageGroupId,
                                 const engine::Delegate<void(int32_t)>& onStageClicked) {
    m_stageGroupId = stageGroupId;
    const auto* group = GetConfig<PBStageGroupConfig>(stageGroupId);
    if (!group) return;
    std::vector<LevelButton*> buttons;
    GetNode().CollectBelow(buttons, true);
    size_t place = 0;
    bool isWon = true;
    for (const auto& entry : Column(group->stageids())) {
        const auto* stage = GetConfig<PBStageConfig>(entry.value());
        if (!stage || place >= buttons.size()) continue;
        LevelButton& button = *buttons[place++];
        button.GetNode().SetActive(true);
        button.UpdateContent(*stage);
        button.onClick = onStageClicked;
        isWon = isWon && player<StageProgress>().IsStagePassed(stage->stageid());
    }
    while (place < buttons.size()) buttons[place++]->GetNode().SetActive(false);
    if (auto* land = GetNode().Find<engine::SpriteView>(LAND)) land->SetColor(isWon ? CLEAR : MIST);
}

LevelButton* LevelMapNode::GetLevelButtonOfStageId(int32_t stageId) {
    std::vector<LevelButton*> buttons;
    GetNode().CollectBelow(buttons, true);
    const auto found = std::ranges::find(buttons, stageId, &LevelButton::StageId);
    return found == buttons.end() ? nullptr : *found;
}

engine::Routine LevelMapNode::LiftMist() {
    auto* land = GetNode().Find<engine::SpriteView>(LAND);
    if (!land) co_return;
    land->SetColor(MIST);
    co_await engine::TweenColor(*land, CLEAR, LIFT_SECONDS).Play();
}

static const engine::RegisterComponent s_node = engine::ComponentFields<LevelMapNode>("LevelMapNode");

}  // namespace game
