#pragma once
#include "app/date_time_util.h"
#include "engine/scene/scene.h"
#include "native/desktop_phone.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/wallet.h"
#include "startup/app_context_message_receiver.h"
#include "steps/sources/pedometer_manager_wrapper.h"
#include "steps/step_controller.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_sources.h"
#include "tests/player/player_fixture.h"
#include "tutorial/tutorial_model.h"

namespace game {

// A player who has done the step test, with a phone in his pocket. It is noon of the fifth of March, and his
// account is old.
class StepsFixture : public PlayerFixture {
  protected:
    StepsFixture() {
        device.SetUtcTicks(DateTime(2021, 3, 5, 12, 0, 0).Ticks());
        tables.Write("PBPlayerLevelConfig", "PlayerLevel,EXP,ConvertToEnergyNum\n1,100,0.1\n10,100,0.1\n");
        tables.Write("PBPlayerBuffConfig",
                     "PlayerBuffID,PlayerBuffMaxSteps,PlayerBuffParameterA\n103,0,0.5\n104,0,0.5\n");
        engine::Node::Create("AppContext")->Add<AppContextMessageReceiver>();
        PedometerManagerWrapper::Instance()->InitThings();
    }
    void SetUp() override {
        SignIn();
        model().createTime = "2021-01-01T00:00:00.000";
        model().flagModel.stepTestFinishedTime = 1;
        model().tutorialModel->TutorialFinished = true;
        ASSERT_TRUE(SaveDB(model()));
    }

    void RunSeconds(double seconds) {
        for (double run = 0; run < seconds; run += 0.1) {
            device.Advance(0.1);
            engine.Frame(0.1);
        }
    }
    // The phone's counter, allowed and running.
    void StartCounting() {
        player<StepSources>().AuthSyncOption(SyncOption::Phone);
        RunSeconds(0.5);
        player<StepSources>().CheckThenStartPedometer();
        RunSeconds(4);
    }
    void Walk(int steps) {
        DesktopPhone::Current().Walk(steps);
        RunSeconds(1);
    }
    StepActivity& Today() { return player<StepDays>().GetTodayActivity(); }
    StepActivity& AddDay(const std::string& day, int total, int used = 0) {
        StepActivity& activity = player<StepDays>().GetOrCreateActivity(day);
        activity.SetTotalSteps(total);
        activity.usedSteps = used;
        Keep();
        return activity;
    }
    static double Have(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
};

}  // namespace game
