#include "player/game_actions.h"

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "battle/team/teams.h"
#include "pets/pet_controller.h"
#include "player/user_model.h"
#include "proto/server_records.pb.h"
#include "steps/step_days.h"
#include "tutorial/tutorial_model.h"

namespace game {

bool GameActions::IsTutorialFinished() const { return model().tutorialModel->TutorialFinished; }

void GameActions::GetBaseRequestModel(Torvane::Game::PBServerIOBaseRequestModel& request) {
    *request.mutable_currencyproperty() = model().currencyProperty.ConvertToProtoBuffer();
    request.set_userlevel(model().UserLevel());
    request.set_power(player<Teams>().GetCurrentTeamPower());
    request.set_maxpower(player<Teams>().GetCurrentTeamAuthPower());
    request.set_date(DateTimeUtil::ToDayString(AppClock::UtcNow()));
    player<StepDays>().AddLatestDay(request);
    player<PetController>().AddPetChecks(request);
}

}  // namespace game
