/*
 * Handles the app leaving the screen, coming back and quitting, and the links and watch messages
 * that reach it. Pause, focus and quit do nothing until there is an app model. Leaving stamps the
 * time and saves; coming back either just notes the focus or first has the login checked again.
 * What a link or a focus brings is left in static fields, and watch messages wait in a queue while
 * nobody is signed in.
 */
#include "startup/app_events.h"

#include "app/app_model.h"
#include "app/date_time_util.h"
#include "app/message_center.h"
#include "app/timer_manager.h"
#include "engine/base/json.h"
#include "engine/base/static_state.h"
#include "engine/base/text_values.h"
#include "native/sdks.h"
#include "player/user_context.h"
#include "player/user_storage.h"
#include "quests/newcomer_rewards.h"
#include "settings/push_controller.h"
#include "startup/app_context.h"
#include "steps/sources/fitbit.h"
#include "steps/step_sources.h"
#include "steps/watch_rewards.h"

namespace game {
namespace {

constexpr std::string_view ADD_FRIEND = "marchlit://addFriend";

// Searches from the start after each erase, so a part that forms when its neighbours close up goes
// too: "ab" taken from "aabb" leaves "ab" and then nothing. The part must not be empty, or the
// search would find it forever.
std::string Without(std::string text, std::string_view part) {
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part))
        text.erase(at, part.size());
    return text;
}

const engine::StaticState s_appEventsState(engine::StaticState::OfProcess, AppEvents::focusStepMask,
                                           AppEvents::isRelaunch, AppEvents::isNewSessionToEernEnergyOrder,
                                           AppEvents::sharedLinkFriendID,
                                           AppEvents::isRequestAddFriendTrigger,
                                           AppEvents::AppleWatchRewardCache);

}  // namespace

void AppEvents::OnApplicationPause(bool pauseStatus) {
    if (!AppContext::appModel()) return;
    // In the frame in which the game begins anew its pages still listen, but nobody is signed in any more.
    if (AppContext::CurrentUserContext())
        MessageCenter::SendMessage(
            TypableMessage(MessageType::ApplicationPauseStatusChanged).Add("pauseStatus", pauseStatus));
    pauseStatus ? OnLeave() : OnComeBack();
}

void AppEvents::OnLeave() {
    AppModel& appModel = *AppContext::appModel();
    appModel.dateTimeWhenBackIntoBackground = DateTime::UtcNow();
    // Derived from the stamp above instead of asking the clock again, so both fields hold the same
    // moment.
    appModel.timeWhenWhenBackIntoBackground =
        DateTimeUtil::ToUnixTimestamp(appModel.dateTimeWhenBackIntoBackground);
    AppContext::SaveAppModel_OnlyApp();
    SaveSignedInPlayer();
    // Clearing comes before InitPush; the other way round it would also wipe any local
    // notification that InitPush sets up.
    PushController::ClearLocalNotifications();
    if (AppContext::CurrentUserContext()) player<PushController>().InitPush();
}

void AppEvents::OnComeBack() {
    // When a login request is already on its way, another return to the app only notes the focus
    // and sends no second one. If a check is needed but the player isn't active yet, as during
    // loading, neither branch runs.
    if (!AppContext::IsNeedVerifyByMemberLogin() || AppContext::s_WaitingMemberLoginRequest) {
        OnFocusWithoutRelaunch();
    } else if (AppContext::isCurrentUserActive) {
        // Nothing is written until the server has said that this device still holds the player's latest
        // state.
        AppContext::IsValidByLoginFlow = false;
        // Set before the request goes out, so that the test above already sees it on the next
        // return.
        AppContext::s_WaitingMemberLoginRequest = true;
        AppContext::MemberLogin(false);
    }
    if (Sdks::social->IsInitialized()) Sdks::social->ActivateApp();
    if (AppContext::isCurrentUserActive) player<NewcomerRewards>().OnNewbeeRewardTrigger();
    PushController::ClearLocalNotifications();
}

void AppEvents::OnFocusWithoutRelaunch() {
    focusStepMask |= int32_t(FocusStepFlags::OnFocusCall);
    isRelaunch = false;
}

void AppEvents::OnFocusWithRelaunch() {
    focusStepMask |= int32_t(FocusStepFlags::OnFocusCall);
    isRelaunch = true;
    isNewSessionToEernEnergyOrder = true;
}

void AppEvents::OnApplicationFocus(bool focusStatus) {
    if (!AppContext::appModel()) return;
    MessageCenter::SendMessage(
        TypableMessage(MessageType::ApplicationFocusStatusChanged).Add("focusStatus", focusStatus));
}

void AppEvents::OnApplicationQuit() {
    AppModel* appModel = AppContext::appModel();
    if (!appModel) return;
    // Set ahead of the saving and the message, so that code which they reach can tell that the app
    // is ending.
    AppContext::afterApplicationQuit = true;
    SaveSignedInPlayer();  // a window that is closed was never left before
    MessageCenter::SendMessage(TypableMessage(MessageType::ApplicationQuit));
    // The time until the next start is no stay in the background.
    appModel->timeWhenWhenBackIntoBackground = 0;
    appModel->dateTimeWhenBackIntoBackground = {};
    // Follows the reset above, so the zeros are what gets stored and not the time of the last
    // pause.
    AppContext::SaveAppModel();
    AppContext::OnCloseCrashReport();
    TimerManager::RemoveAllListeners();
}

void AppEvents::OnAndroidBackButtonPressed(const std::string&) {
    MessageCenter::SendMessage(TypableMessage(MessageType::AndroidDeviceBackbuttonPressed));
}

// Links may carry keys to the player's health data: they are never logged.
void AppEvents::OnOpenURL(const std::string& message) {
    // Fitbit's links are taken out first and handed on whole, before the search for an invitation.
    if (FitbitFuncs::CanHandleURL(message)) return StepSources::OnFitbitLink(message);
    if (message.find(ADD_FRIEND) == std::string::npos) return;
    for (const auto& [name, value] : ParseQueryString(Without(message, ADD_FRIEND)))
        if (name == "id" && !value.empty()) return OnOpenURLFromSharedLink(value);
}

void AppEvents::OnOpenURLFromSharedLink(const std::string& shortID) {
    // The bit is added, not assigned: after a focus the mask goes from 1 to 17, which is
    // OnFocuasAndSharedLink, in whichever order the two arrive.
    focusStepMask |= int32_t(FocusStepFlags::OnSharedLinkCall);
    sharedLinkFriendID = shortID;
    isRequestAddFriendTrigger = true;
}

AppEvents::Query AppEvents::ParseQueryString(std::string_view text) {
    // Text without a question mark is parsed from its beginning, as if it were all query.
    if (const size_t question = text.find('?'); question != std::string_view::npos)
        text.remove_prefix(question + 1);
    Query query;
    for (const std::string_view piece : engine::Split(text, '&')) {
        const std::vector<std::string_view> parts = engine::Split(piece, '=');
        // Only a piece with exactly two parts keeps its value: "a=1&b" gives a with 1 and b with
        // an empty value, and "c=2=3" gives c an empty one as well.
        query.emplace_back(parts[0], parts.size() == 2 ? parts[1] : "");
    }
    return query;
}

void AppEvents::OnWatchSessionDidReceiveMessage(const std::string& messageString) {
    constexpr size_t MOST_MESSAGES = 1000;
    if (!engine::Json::Parse(messageString).IsObject()) return;
    if (AppContext::CurrentUserContext()) return player<WatchRewards>().ClaimAppleWatchReward(messageString);
    // When the queue is full the newest message is dropped and the older ones stay.
    if (AppleWatchRewardCache.size() < MOST_MESSAGES) AppleWatchRewardCache.push_back(messageString);
}

}  // namespace game
