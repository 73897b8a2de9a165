#include "steps/step_source_start.h"

#include "app/message_center.h"
#include "engine/scene/engine.h"
#include "steps/sources/pedometer_manager_wrapper.h"
#include "steps/step_controller.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_sources.h"

namespace game {
namespace {

constexpr double FIRST_START = 2, LATER_START = 0.5;  // seconds, in which the home screen comes to rest
constexpr int64_t FRAMES_OF_LAUNCH = 30;              // a phone tells the launch itself as a return, too

}  // namespace

void StepSourceStart::Begin() {
    MessageCenter::RemoveListener(this);
    MessageCenter::AddListener(MessageType::ApplicationPauseStatusChanged,
                               MessageEvent::To<&StepSourceStart::OnPause>(this));
    MessageCenter::AddListener(MessageType::Day_Changed, MessageEvent::To<&StepSourceStart::OnNewDay>(this));
    TakeOverSource();
    if (player<StepSources>().CanSyncSteps()) StartIn(FIRST_START);
}

// Whoever has a source that may be read needs no step test: he may have bound it on another phone.
void StepSourceStart::TakeOverSource() {
    const SyncModel* source = player<StepSources>().GetCurrentSyncModel();
    if (source && source->authState() == SyncAuthState::AuthSuccessed)
        player<StepController>().StartCountingSteps();
}

void StepSourceStart::StartIn(double seconds) { PedometerManagerWrapper::Instance()->Run(Start(seconds)); }

engine::Routine StepSourceStart::Start(double seconds) {
    const engine::Ref<StepSourceStart> self(this);
    co_await engine::Seconds(seconds);
    if (self) player<StepSources>().CheckThenStartPedometer();
}

void StepSourceStart::OnPause(Message& message) {
    if (message.Get<bool>("pauseStatus")) {
        player<StepController>().LetOfferAgain();
        return;
    }
    if (engine::Engine::Current().GetFrameCount() >= FRAMES_OF_LAUNCH && player<StepSources>().CanSyncSteps())
        StartIn(LATER_START);
}

// The last steps of the old day are still to come. The phone stops counting for a day that belongs to another
// source.
void StepSourceStart::OnNewDay(Message&) {
    StepActivity& today = player<StepDays>().GetTodayActivity();
    if (today.source() != SyncOption::Phone) {
        PedometerManagerWrapper::StopAccelerometerPedometer();
        PedometerManagerWrapper::Instance()->StopPedometer();
    }
    player<StepDays>().GetHistoryActivityOfDate(today.date);
    if (player<StepSources>().CanSyncSteps()) StartIn(FIRST_START);
}

}  // namespace game
