#include "levelmap/stage_progress.h"

#include <algorithm>

#include "app/message_center.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

StageModel* StageProgress::GetStageModel(int32_t stageId) const {
    const auto& stages = model().passedStages;
    const auto found = std::ranges::find(stages, stageId, [](const auto& stage) { return stage->stageId; });
    return found == stages.end() ? nullptr : found->get();
}

bool StageProgress::IsLastStageInGroup(int32_t stageId) const {
    const auto* stage = GetConfig<PBStageConfig>(stageId);
    const auto* group = stage ? GetConfig<PBStageGroupConfig>(stage->stagegroupid()) : nullptr;
    if (!group) return false;
    const Column stages(group->stageids());
    return !stages.IsEmpty() && stages.At(stages.Count() - 1).value() == stageId;
}

void StageProgress::SetPassStage(int32_t stageId, int32_t starCount, const std::array<int32_t, 3>& starIDs) {
    StageModel* stage = GetStageModel(stageId);
    if (!stage) {
        auto& stages = model().passedStages;
        const auto place =
            std::ranges::lower_bound(stages, stageId, {}, [](const auto& other) { return other->stageId; });
        stage = stages.insert(place, std::make_shared<StageModel>())->get();
        stage->stageId = stageId;
        if (const auto* row = GetConfig<PBStageConfig>(stageId)) stage->sweepCount = row->battletimelimit();
    }
    stage->starCount = std::max(stage->starCount, starCount);
    stage->starIds = starIDs;
    STORED_STAGES.save(model());
    MessageCenter::SendMessage(TypableMessage(MessageType::StagePassed).Add("StageId", stageId));
}

void StageProgress::PayStageBattle(int32_t stageId) {
    if (const auto* row = GetConfig<PBStageConfig>(stageId))
        player<Wallet>().SpendCurrency(CurrencyType::STAMINA, row->stageexpendcurrencynum(), true);
    StageModel* stage = GetStageModel(stageId);
    if (!stage || stage->sweepCount <= 0) return;
    --stage->sweepCount;
    STORED_STAGES.save(model());
}

int32_t StageProgress::GetTotalStars(int32_t difficulty) const {
    (void)difficulty;
    return 0;
}
void StageProgress::CheckThenResetSweepCount() {}

}  // namespace game
