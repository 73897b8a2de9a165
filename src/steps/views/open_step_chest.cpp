#include "steps/views/open_step_chest.h"

#include "engine/base/static_state.h"
#include "net/api_manager.h"
#include "player/game_actions.h"
#include "proto/messages.pb.h"
#include "rewards/views/shuffles_reward_page.h"
#include "steps/step_chests.h"
#include "steps/step_days.h"
#include "steps/step_models.h"

namespace game {
namespace {

bool s_isAsking = false;
const engine::StaticState s_openStepChestState(engine::StaticState::OfSession, s_isAsking);

}  // namespace

void OpenStepChest(int32_t phase, const std::string& day, bool isHistory) {
    if (std::exchange(s_isAsking, true)) return;
    marchlit::protobuf::TowerOpenChestRequest request;
    request.set_date(day);
    player<GameActions>().Send(
        APIManager::Request_TowerOpenChest, request, [phase, day, isHistory](const Response& response) {
            s_isAsking = false;
            if (!response.isSuccess || !AppState::CurrentUserContext()) return;
            const StepActivity* activity = player<StepDays>().GetStepActivityOfDate(day);
            if (!activity || activity->IsCollected(phase)) return;
            ShufflesRewardPage::Open(player<StepChests>().GetShufflesRewardModel(phase, day, isHistory));
        });
}

}  // namespace game
