#include "levelmap/stage_progress.h"

namespace game {

bool StageProgress::IsStagePassed(int32_t stageId) const {
    (void)stageId;
    return false;
}
int32_t StageProgress::GetTotalStars(int32_t difficulty) const {
    (void)difficulty;
    return 0;
}
void StageProgress::CheckThenResetSweepCount() {}

}  // namespace game
