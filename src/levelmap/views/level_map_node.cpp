#include "levelmap/views/level_map_node.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "levelmap/stage_progress.h"
#include "levelmap/views/land_bubble.h"
#include "levelmap/views/land_elements.h"
#include "levelmap/views/land_mist.h"
#include "levelmap/views/level_button.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using Torvane::Game::PBStageConfig;
using Torvane::Game::PBStageGroupConfig;

void LevelMapNode::UpdateContent(int32_t stageGroupId,
                                 const engine::Delegate<void(int32_t)>& onStageClicked) {
    m_stageGroupId = stageGroupId;
    const bool isWon = UpdateStages(onStageClicked);
    if (auto* elements = GetNode().Find<LandElements>("elements")) elements->UpdateContent(stageGroupId);
    if (auto* bubble = GetNode().Find<LandBubble>("bubble")) bubble->UpdateContent(stageGroupId);
    if (LandMist* mist = GetMist()) mist->Show(!isWon);
}

// True when all of them are won.
bool LevelMapNode::UpdateStages(const engine::Delegate<void(int32_t)>& onStageClicked) {
    const auto* group = GetConfig<PBStageGroupConfig>(m_stageGroupId);
    if (!group) return false;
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
    return isWon;
}

LevelButton* LevelMapNode::GetLevelButtonOfStageId(int32_t stageId) {
    std::vector<LevelButton*> buttons;
    GetNode().CollectBelow(buttons, true);
    const auto found = std::ranges::find(buttons, stageId, &LevelButton::StageId);
    return found == buttons.end() ? nullptr : *found;
}

LandMist* LevelMapNode::GetMist() const { return GetNode().Find<LandMist>("mist"); }

static const engine::RegisterComponent s_levelMapNode = engine::ComponentFields<LevelMapNode>("LevelMapNode");

}  // namespace game
