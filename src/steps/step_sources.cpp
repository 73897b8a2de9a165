/*
 * Decides which step source counts for the player and carries its answers into the days. A source
 * is asked for permission, and the result ends in OnAuthSyncOptionFinished, which makes it the
 * current one. CheckThenStartPedometer then goes through the sources and asks them, by way of
 * SyncSteps, about the days that belong to them. Answers handled here end in
 * HandleQueryPedometerSuccess, where StepReadings works out the growth and the day gains energy.
 * StepReadings must look for a move both before a source is asked and before its answer is
 * entered, so NoticeMove stands at both ends.
 */
#include "steps/step_sources.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/date_time_util.h"
#include "app/links.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "app/texts.h"
#include "engine/base/static_state.h"
#include "engine/scene/engine.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/stored_rows.h"
#include "player/user_storage.h"
#include "steps/sources/fitbit.h"
#include "steps/sources/google_fit_service.h"
#include "steps/sources/health_kit.h"
#include "steps/sources/pedometer_manager_wrapper.h"
#include "steps/sources/samsung_health_wrapper.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_readings.h"

namespace game {
namespace {

constexpr double SERVICE_NEEDS = 1;  // seconds, until it answers

// A Fitbit link can arrive before there is a user to take it, so it waits here, outside any user's
// data. There is room for one: a later link replaces one that still waits.
std::string s_waitingLink;
const engine::StaticState s_stepSourcesState(engine::StaticState::OfProcess, s_waitingLink);

// A refusal needs words; the phone's own counter has explained it already.
void TellOfRefusal(SyncOption option) {
    // Phone and None have no words here, so a refusal of theirs shows no tip; the message about
    // the finished request is still sent.
    const char* const words =
        option == SyncOption::GoogleFit       ? "player.tab.connect.status.error.tips.googlefit"
        : option == SyncOption::Fitbit        ? "player.tab.connect.status.error.tips.fitbit"
        : option == SyncOption::AppleWatch    ? "player.tab.connect.status.error.tips.AppleWatch"
        : option == SyncOption::SamsungHealth ? "health.basicSet.connect.statusError.samsungHealthTips"
                                              : nullptr;
    if (words) ShowTips(words);
}

double ToUnix(const std::string& day) { return DateTimeUtil::ToUnixTimestamp(DateTime::ParseOrMin(day)); }

}  // namespace

// --------------------------------------------------------------------------------- what sources are allowed

SyncModel* StepSources::GetCurrentSyncModel() const {
    // Null until a first source has been added. The pointer leads into the model's own list, so
    // changes made through it reach the player's data but still need SaveSyncs.
    const auto found =
        std::ranges::find_if(model().syncs, [](const auto& source) { return source->isCurrent; });
    return found == model().syncs.end() ? nullptr : found->get();
}

SyncModel* StepSources::GetSyncModel(SyncOption option) const {
    const auto found =
        std::ranges::find_if(model().syncs, [&](const auto& source) { return source->source() == option; });
    return found == model().syncs.end() ? nullptr : found->get();
}

// A source that was never added counts as NotAuthed, so callers need not tell it from one that is
// known but not allowed.
SyncAuthState StepSources::GetSyncAuthState(SyncOption option) const {
    const SyncModel* const source = GetSyncModel(option);
    return source ? source->authState() : SyncAuthState::NotAuthed;
}

// True while the chosen source must wait for a new day. If Phone has today and Fitbit is allowed
// at noon, today keeps Phone, so this answers true for Fitbit; once a day begins under Fitbit it
// answers false.
bool StepSources::GetSyncOptionWaitState(SyncOption option) const {
    const SyncModel* const source = GetSyncModel(option);
    const StepActivity* const today =
        player<StepDays>().GetStepActivityOfDate(DateTimeUtil::ToDayString(DateTime::Now()));
    return source && source->isCurrent && today && today->source() != SyncOption::None &&
           today->source() != option;
}

// Whatever the state, the option becomes the current source, even when it is entered as
// AuthFailed. Use it only where that change is meant; to alter the state alone, write to the model
// and call SaveSyncs, as SyncSteps_Fitbit does.
void StepSources::UpdateOrAddSync(SyncOption option, SyncAuthState state) {
    if (SyncModel* const known = GetSyncModel(option))
        known->state = int32_t(state);
    else
        model().syncs.push_back(std::make_shared<SyncModel>(option, state, true));
    // Goes over all sources, not just the new one, because GetCurrentSyncModel takes the first
    // that is marked: a mark left on the old source could hide the new one.
    for (const auto& source : model().syncs) source->isCurrent = source->source() == option;
    SaveSyncs();
}

void StepSources::SaveSyncs() const { SaveRows(model(), model().syncs); }

// StepReadings calls this after each reading it remembers. The time is kept with the source
// because the sources are part of a backup, from which MakeForBackup takes it to tell a new phone
// where to go on counting.
void StepSources::KeepReadTime(int64_t readTime) {
    SyncModel* const source = GetCurrentSyncModel();
    if (!source) return;
    source->readTime = readTime;
    SaveSyncs();
}

// -------------------------------------------------------------------------------- asking for a source

void StepSources::AuthSyncOption(SyncOption option) {
    player<StepDays>().GetTodayActivity();
    // Permission can be answered long after it was asked, when the player's data may be gone.
    // Hence the reference is tested before use, here and in the other callbacks that hold one.
    const auto finish = [self = engine::Ref(this), option](bool success) {
        if (self) self->OnAuthSyncOptionFinished(success, option);
    };
    switch (option) {
        case SyncOption::Phone:
            return AuthPhone();
        case SyncOption::Fitbit:
            // No callback is handed over here. The result comes back as a link, through
            // OnFitbitLink and TakeWaitingLink to OnAuthFitbitFinished.
            return FitbitFuncs::AuthAndGetToken();
        case SyncOption::AppleWatch:
            // Nothing is asked here: choosing the watch is enough for it to count as allowed.
            return finish(true);
        case SyncOption::GoogleFit:
            return GoogleFitService::Instance()->RequestPermissions(finish);
        case SyncOption::SamsungHealth:
            return AuthSamsungHealth();
        default:
            return;
    }
}

void StepSources::AuthPhone() {
    if (PedometerManagerWrapper::HasPermission()) return OnAuthSyncOptionFinished(true, SyncOption::Phone);
    PedometerManagerWrapper::Instance()->resetRequestPermissionCallback();
    PedometerManagerWrapper::Instance()->RequestPermission([self = engine::Ref(this)](bool success) {
        if (self && success) self->OnAuthSyncOptionFinished(true, SyncOption::Phone);
    });
}

// Two steps: connect first, then ask for permission. If connecting fails, the player gets a dialog
// and OnAuthSyncOptionFinished is not reached, so no message about a finished request goes out.
void StepSources::AuthSamsungHealth() {
    SamsungHealthWrapper::Init([self = engine::Ref(this)](bool success, bool hasResolution, int32_t code) {
        if (!self) return;
        if (!success) return HandleSamsungHealthError(hasResolution, code);
        SamsungHealthWrapper::RequirePermissions([self](bool isGranted) {
            if (self) self->OnAuthSyncOptionFinished(isGranted, SyncOption::SamsungHealth);
        });
    });
}

// Where requests for a source end. Success changes the current source and perhaps today's; failure
// leaves the stored sources as they were and only tells of it. Either way the message is sent
// last, so that its listeners find the new state in place.
void StepSources::OnAuthSyncOptionFinished(bool success, SyncOption option) {
    if (success) {
        const SaveScope scope(player().UserId());
        // Must come before UpdateOrAddSync, since missing days are begun with the source that is
        // current at that moment. If the game was last opened on Monday and the player changes
        // from Phone to Fitbit on Thursday, Tuesday and Wednesday must still become days of Phone.
        if (GetCurrentSyncModel()) player<StepReadings>().CreateHistoryDays();
        UpdateOrAddSync(option, SyncAuthState::AuthSuccessed);
        // A day that has a source keeps it; the new one counts from tomorrow on.
        StepActivity& today = player<StepDays>().GetTodayActivity();
        // During the tutorial the new source takes today over even if the day has one already.
        if (isInStepTutorial || today.source() == SyncOption::None) {
            today.syncOption = int32_t(option);
            player<StepDays>().SaveStepActivity(today);
        }
        if (option == SyncOption::Phone) PedometerManagerWrapper::Instance()->StartService();
    } else if (!isInStepTutorial) {
        TellOfRefusal(option);
    }
    const SyncAuthState state = success ? SyncAuthState::AuthSuccessed : SyncAuthState::AuthFailed;
    MessageCenter::SendMessage(TypableMessage(MessageType::View_SyncOptionAuthFinished)
                                   .Add("SyncOption", option)
                                   .Add("AuthState", state));
}

void StepSources::OnAuthSyncOptionFinished(Message& message) {
    OnAuthSyncOptionFinished(message.Get<bool>("Success"), message.Get<SyncOption>("SyncOption"));
}

void StepSources::OnAuthFitbitFinished(bool success, const std::string& token, const std::string&) {
    // The token has to be in the model before OnAuthSyncOptionFinished sends its message:
    // OnFitbitAuthFinished may be listening, and it starts a synchronisation that reads the token
    // at once.
    if (success) {
        model().FitbitToken = token;
        SaveUserModelOnly(model());
    }
    OnAuthSyncOptionFinished(success, SyncOption::Fitbit);
}

// With a user present the link is used immediately; otherwise it stays until TakeWaitingLink is
// called for one.
void StepSources::OnFitbitLink(const std::string& url) {
    s_waitingLink = url;
    if (AppState::CurrentUserContext()) game::player<StepSources>().TakeWaitingLink();
}

void StepSources::TakeWaitingLink() {
    if (s_waitingLink.empty()) return;
    // The link is emptied while it is handed over, so a second call finds nothing and the same
    // sign-in isn't handled twice.
    FitbitFuncs::HandelURL(std::exchange(s_waitingLink, ""),
                           [this](bool success, const std::string& token, const std::string& errorMessage) {
                               OnAuthFitbitFinished(success, token, errorMessage);
                           });
}

// ------------------------------------------------------------------------------------------------ counting

bool StepSources::CanSyncSteps() const { return model().flagModel.stepTestFinishedTime > 0; }

// Does nothing before the step test is finished. After that it asks the current source, and also
// former ones that still own some of the history days, provided their state is AuthSuccessed.
void StepSources::CheckThenStartPedometer() {
    if (!CanSyncSteps()) return;
    for (const auto& source : UserModel::List<SyncModel>(model().syncs)) {
        if (source->authState() != SyncAuthState::AuthSuccessed) continue;
        if (!source->isCurrent && !IsAskedForEarlierDays(source->source())) continue;
        // Phone takes a longer way because its service has to be started before it can be asked.
        source->source() == SyncOption::Phone ? RequestPermissionThenSyncSteps_Phone()
                                              : SyncSteps(source->source(), false);
    }
}

// After a change of the source some days still belong to the one before. Nobody is asked to allow it again.
bool StepSources::IsAskedForEarlierDays(SyncOption option) const {
    // Fitbit without a token is held back here. Otherwise a former Fitbit source would reach
    // AskForFitbitAgain, which makes Fitbit the current source and opens a dialog. The sources
    // without a check of their own count as allowed.
    const bool isAllowed = option == SyncOption::Phone       ? PedometerManagerWrapper::HasPermission()
                           : option == SyncOption::GoogleFit ? GoogleFitService::HasPermissions()
                           : option == SyncOption::Fitbit    ? !model().FitbitToken.empty()
                                                             : true;
    return isAllowed && !player<StepDays>().GetHistoryDatesInOption(option).empty();
}

void StepSources::RequestPermissionThenSyncSteps_Phone() {
    // One ending for both cases, permission already there or just answered. A refusal leaves the
    // stored state alone, so the next start asks again.
    const auto start = [self = engine::Ref(this)](bool success) {
        if (!self) return;
        if (!success) return self->OnAuthSyncOptionFinished(false, SyncOption::Phone);
        PedometerManagerWrapper::Instance()->Run(self->WaitStartPhonePedometer());
    };
    if (PedometerManagerWrapper::HasPermission()) return start(true);
    PedometerManagerWrapper::Instance()->RequestPermission(start);
}

engine::Routine StepSources::WaitStartPhonePedometer() {
    // The reference is taken before the wait and tested after it, because the player may have
    // changed in between.
    const engine::Ref<StepSources> self(this);
    PedometerManagerWrapper::Instance()->StartService();
    co_await engine::RealSeconds(SERVICE_NEEDS);
    if (!self) co_return;
    // Live counting is only for a day that belongs to Phone. Earlier days of Phone are still asked
    // for below, even when today has another source.
    if (player<StepDays>().GetTodayActivity().source() == SyncOption::Phone)
        PedometerManagerWrapper::Instance()->StartPedometer();
    if (CanSyncSteps()) SyncSteps(SyncOption::Phone, false);
}

void StepSources::SyncSteps(SyncOption option, bool onlyToday) {
    // Has to come before any source is asked: after a move it sets the moment from which steps
    // count, and the queries below read that through GetCountFrom.
    if (player<StepReadings>().NoticeMove()) PedometerManagerWrapper::Instance()->Clear();
    if (option == SyncOption::Phone) SyncSteps_Phone(onlyToday);
    if (option == SyncOption::Fitbit)
        model().FitbitToken.empty() ? AskForFitbitAgain() : SyncSteps_Fitbit(onlyToday);
    if (option == SyncOption::AppleWatch) SyncSteps_AppleWatch(onlyToday);
    if (option == SyncOption::GoogleFit && !Settings::IsOn("server.beta"))
        RequestPermissionThenSyncSteps_GoogleFit(onlyToday);
    if (option == SyncOption::SamsungHealth) SyncSteps_SamsungHealth(onlyToday);
}

// With today come the days since the last reading, so that none is passed over.
std::vector<std::string> StepSources::GetDaysToAsk(SyncOption option, bool onlyToday) const {
    std::vector<std::string> days = player<StepDays>().GetHistoryDatesInOption(option);
    const std::string lastRead = player<StepReadings>().GetLastDay();
    // Dates written as "2021-03-05" sort as text in the order of time. With history days 03-03,
    // 03-04 and 03-05 and a last reading on 03-04, only 03-03 is dropped; 03-04 stays, since it
    // may have been read only in part.
    if (onlyToday) std::erase_if(days, [&](const std::string& day) { return day < lastRead; });
    return days;
}

void StepSources::SyncSteps_Phone(bool onlyToday) {
    const std::vector<std::string> days = GetDaysToAsk(SyncOption::Phone, onlyToday);
    // The later of two moments wins: steps from before the step test don't count, and those from
    // before GetCountFrom are in the days already. With 1,000 and 4,000, counting begins at 4,000.
    if (!days.empty())
        PedometerManagerWrapper::Instance()->SyncSteps(
            days, std::max(model().flagModel.stepTestFinishedTime, player<StepReadings>().GetCountFrom()));
}

void StepSources::SyncSteps_AppleWatch(bool onlyToday) {
    HealthKitManagerWrapper::SyncSteps(GetDaysToAsk(SyncOption::AppleWatch, onlyToday));
}

void StepSources::SyncSteps_SamsungHealth(bool onlyToday) {
    // Each day is a query of its own. The time is taken when asking, not when the answer comes,
    // because steps walked in between aren't in the answer and must not pass for read.
    for (const std::string& day : GetDaysToAsk(SyncOption::SamsungHealth, onlyToday))
        SamsungHealthWrapper::QueryDaySteps(day, [self = engine::Ref(this), askedAt = DateTime::UtcNow()](
                                                     const std::string& answered, int32_t steps) {
            if (self) self->HandleQueryPedometerSuccess(answered, steps, askedAt);
        });
}

void StepSources::RequestPermissionThenSyncSteps_GoogleFit(bool onlyToday) {
    if (GoogleFitService::HasPermissions()) return SyncSteps_GoogleFit(onlyToday);
    GoogleFitService::Instance()->RequestPermissions([self = engine::Ref(this), onlyToday](bool success) {
        if (!self) return;
        success ? self->SyncSteps_GoogleFit(onlyToday)
                : self->OnAuthSyncOptionFinished(false, SyncOption::GoogleFit);
    });
}

void StepSources::SyncSteps_GoogleFit(bool onlyToday) {
    const std::vector<std::string> days = GetDaysToAsk(SyncOption::GoogleFit, onlyToday);
    if (days.empty()) return;
    // After a move the days keep what they hold and only later steps are added. If a day held
    // 4,000 steps at the move and 500 follow, asking from GetCountFrom brings 500 and the day
    // reaches 4,500; asking from midnight would add the 4,000 again.
    const int64_t start =
        std::max<int64_t>(std::llrint(ToUnix(days.front())), player<StepReadings>().GetCountFrom());
    const DateTime end = DateTimeUtil::EndOfDay(DateTime::ParseOrMin(days.back()));
    GoogleFitService::Instance()->QuerySteps(
        start, std::llrint(DateTimeUtil::ToUnixTimestamp(end)),
        [self = engine::Ref(this),
         askedAt = DateTime::UtcNow()](const std::map<std::string, int32_t>& steps) {
            if (self) self->EnterReports(SyncOption::GoogleFit, steps, askedAt);
        });
}

// Between the days that were asked for, some may belong to another source.
void StepSources::EnterReports(SyncOption option, const std::map<std::string, int32_t>& steps,
                               DateTime askedAt) {
    // Looked at before the days are chosen, as a move makes the whole answer void. The sources
    // have then been asked again already, so nothing is lost by leaving.
    if (NoticeMove()) return;
    for (const std::string& day : player<StepDays>().GetHistoryDatesInOption(option))
        if (const auto found = steps.find(day); found != steps.end())
            HandleQueryPedometerSuccess(day, found->second, askedAt);
}

// An answer that comes after a flight is void: the source is asked again.
bool StepSources::NoticeMove() {
    // This can't go round in circles: StepReadings stores the new local time before it answers
    // true, so the synchronisations begun below find no move unless another one happens.
    if (!player<StepReadings>().NoticeMove()) return false;
    PedometerManagerWrapper::Instance()->Clear();
    CheckThenStartPedometer();
    return true;
}

void StepSources::SyncSteps_Fitbit(bool onlyToday) {
    const std::vector<std::string> days = GetDaysToAsk(SyncOption::Fitbit, onlyToday);
    if (days.empty()) return;
    FitbitFuncs::SyncSteps(model().FitbitToken, DateTime::ParseOrMin(days.front()),
                           DateTime::ParseOrMin(days.back()),
                           [self = engine::Ref(this), askedAt = DateTime::UtcNow()](
                               bool success, const FitbitJson* answer, const std::string&) {
                               if (!self || !answer) return;
                               SyncModel* const source = self->GetSyncModel(SyncOption::Fitbit);
                               if (success) {
                                   self->EnterReports(SyncOption::Fitbit, answer->activitiesSteps, askedAt);
                               } else if (answer->ErrorType == FitbitFuncs::INVALID_CLIENT && source) {
                                   // Only this error marks the source as failed, after which
                                   // CheckThenStartPedometer passes over it until the player signs
                                   // in again. After other errors the state stays, and the next
                                   // start simply tries once more.
                                   source->state = int32_t(SyncAuthState::AuthFailed);
                                   self->SaveSyncs();
                               }
                           });
}

// Without a token there are no steps: the player can sign in again, and is synchronised once he has.
void StepSources::AskForFitbitAgain() {
    // Besides marking the failure, this makes Fitbit the current source.
    UpdateOrAddSync(SyncOption::Fitbit, SyncAuthState::AuthFailed);
    const auto listener = MessageEvent::To<&StepSources::OnFitbitAuthFinished>(this);
    // Removed before it is added, so that being asked several times leaves one listener and not
    // several synchronisations after one sign-in.
    MessageCenter::RemoveListener(MessageType::View_SyncOptionAuthFinished, listener);
    MessageCenter::AddListener(MessageType::View_SyncOptionAuthFinished, listener);
    Dialogs::Current().Tell({.title = GetText("oops"),
                             .text = GetText("player.tab.connect.status.error.tips.fitbit"),
                             .button = GetText("alert.retry"),
                             .action = [self = engine::Ref(this)] {
                                 if (self) self->AuthSyncOption(SyncOption::Fitbit);
                             }});
}

// The message tells of all sources, so others are ignored. A failed attempt leaves the listener in
// place for the next try; it goes only when Fitbit succeeds.
void StepSources::OnFitbitAuthFinished(Message& message) {
    if (message.Get<SyncOption>("SyncOption") != SyncOption::Fitbit ||
        message.Get<SyncAuthState>("AuthState") != SyncAuthState::AuthSuccessed)
        return;
    MessageCenter::RemoveListener(MessageType::View_SyncOptionAuthFinished,
                                  MessageEvent::To<&StepSources::OnFitbitAuthFinished>(this));
    SyncSteps_Fitbit(false);
}

// True for a day still to come by the local calendar: on 2021-03-05 the text "2021-03-06" gives
// true and "2021-03-05" false.
bool StepSources::CheatStepActivityTimeStatus(std::string_view date, DateTime utcNow) {
    return ParseDay(date).value_or(DateTime()) > utcNow.ToLocalTime().Date();
}

void StepSources::HandleQueryPedometerSuccess(const std::string& date, int32_t totalSteps, DateTime askedAt) {
    // Looked at again here because Samsung Health's answers come straight to this method, without
    // passing EnterReports.
    if (NoticeMove() || CheatStepActivityTimeStatus(date, AppClock::UtcNow())) return;
    StepDays& days = player<StepDays>();
    StepActivity* activity = days.GetStepActivityOfDate(date);
    if (!activity && StepDays::CheckActivityDayValidState(date)) activity = &days.CreateActivityOfDate(date);
    if (!activity) return;
    // What the steps count for is saved with them: else a crash would let them count again.
    const SaveScope scope(player().UserId());
    // The growth is never negative, as days don't shrink. A day of 5,000 steps, 200 of them extra,
    // for which the source now tells 5,600, becomes 5,800: the growth is 800, worth 24 energy at
    // 0.03 a step. Telling the same number again gives 0, so repeated answers pay nothing.
    const int32_t delta = player<StepReadings>().Enter(*activity, totalSteps, askedAt);
    if (delta > 0) {
        activity->healthValue += delta * StepActivity::HEALTH_PER_STEP;
        days.CopyStepActivityToAllStepActivities(*activity);
        days.SaveStepActivity(*activity);
    }
    // Sent even when the day hasn't grown, so listeners must expect a DeltaSteps of 0.
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_CollectSteps_Successed).Add("Date", date).Add("DeltaSteps", delta));
}

// -------------------------------------------------------------------------------------------- what is told

void StepSources::HandleSamsungHealthError(bool hasResolution, int32_t code) {
    using Error = SamsungHealthWrapper::HealthConnectionErrorResult;
    const auto tell = [](const char* key) {
        Dialogs::Current().Tell({.title = GetText("oops"),
                                 .text = GetText(key),
                                 .button = GetText("rpg.common.OK"),
                                 .action = {}});
    };
    const auto offerDownload = [](const char* key) {
        Dialogs::Current().Ask({.title = GetText("oops"),
                                .text = GetText(key),
                                .yes = [] { OpenLink("links.samsungHealth"); },
                                .yesText = GetText("alert.button.download.package"),
                                .noText = GetText("sendlog.cancel")});
    };
    // Without a resolution the code isn't looked at: there is nothing the player could do about
    // it, so he is only told.
    if (!hasResolution) return tell("samsung.health.platform.connection.not.available");
    switch (code) {
        case Error::PLATFORM_NOT_INSTALLED:
            return offerDownload("samsung.health.platform.not.installed");
        case Error::OLD_VERSION_PLATFORM:
            return offerDownload("samsung.health.platform.need.upgrade");
        case Error::PLATFORM_DISABLED:
            return tell("samsung.health.platform.need.enable");
        case Error::USER_AGREEMENT_NEEDED:
            return tell("samsung.health.platform.need.agree");
        default:
            return tell("samsung.health.platform.need.available");
    }
}

// The alert is shown once. The mark is set only after showing it, so a call that ends early, for
// lack of support or of an app model, leaves the chance for a later one.
void StepSources::OnTriggerShowSiriShortCutEvent() {
    AppModel* const appModel = AppModels::appModel();
    if (!SiriShortcutWrapper::SupportSiriShortcut() || !appModel || appModel->row.showSiriShortCutComplete)
        return;
    ShowSiriShortCutAlert();
    appModel->row.showSiriShortCutComplete = true;
    AppModels::SaveAppModel();
}

void StepSources::ShowSiriShortCutAlert() {
    SiriShortcutWrapper::ShowAlert(GetText("alert.siriShortCut.title"), GetText("alert.siriShortCut.desc"),
                                   GetText("alert.siriShortCut.cta"));
}

}  // namespace game
