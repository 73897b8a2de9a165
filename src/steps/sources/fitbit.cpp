/*
 * Signs the player in to Fitbit through the browser and reads his steps by day. A sign-in leaves
 * its start time in the preferences; a returning link is taken only within an hour of it, and its
 * token goes to the caller, who passes it to SyncSteps. The steps come from the web or from the
 * native plugin, depending on a setting. Both ways meet in OnRequestResponse, which parses the
 * text and calls back.
 */
#include "steps/sources/fitbit.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "app/date_time_util.h"
#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "engine/files/preferences.h"
#include "engine/files/web_request.h"
#include "engine/scene/engine.h"
#include "engine/scene/routine.h"
#include "native/native_classes.h"
#include "native/native_plugins.h"

namespace game {
namespace {

constexpr std::string_view REDIRECT = "marchlit://handleFitbitAuth";
constexpr const char* SIGN_IN_BEGAN =
    "fitbit.signInBegan";                 // the phone may end the game while the browser is open
constexpr double LONGEST_SIGN_IN = 3600;  // seconds

double Now() { return DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow()); }

// Saves at once, since the link may come back to a newly started game. When saving fails, the
// sign-in goes on with a warning in the log.
void RememberSignIn(const std::string& began) {
    engine::Preferences::Set(SIGN_IN_BEGAN, began);
    if (const auto saved = engine::Preferences::Save(); !saved) engine::LogWarning(saved.GetError().message);
}

// The distance counts in both directions, so a start far in the future, after the clock was set
// back, doesn't count either. Begun at 1000, a sign-in still stands at 4600, but not at 4601.
bool IsSigningIn() {
    const auto began = engine::ReadNumber<double>(engine::Preferences::Get(SIGN_IN_BEGAN));
    return began && std::abs(Now() - *began) <= LONGEST_SIGN_IN;
}

// The arguments are taken by value: the routine lives on after SyncSteps has returned, and
// references to its arguments would dangle by then.
engine::Routine AskForSteps(std::string url, std::string token, FitbitFuncs::FitbitSyncDelegate callback) {
    const auto request =
        engine::WebRequest::Send({.url = std::move(url), .headers = {{"Authorization", "Bearer " + token}}});
    co_await engine::Until([request] { return request->IsDone(); });
    FitbitFuncs::OnRequestResponse(request->GetBody(), callback);
}

}  // namespace

// ----------------------------------------------------------------------------------------------- signing in

void FitbitFuncs::AuthAndGetToken() {
    RememberSignIn(std::to_string(Now()));
    const std::string clientId = Settings::Get("fitbit.clientId");
    if (clientId.empty())
        NativePlugins::Invoke(NativeClasses::Fitbit, "SignIn");
    else
        engine::Device::Current().OpenUrl(GetAuthorizationUrl(clientId, GetRedirectUrl()));
}

// REDIRECT in percent encoding, because it goes into a query as it is. Change both together, or
// the link that comes back isn't recognised.
std::string FitbitFuncs::GetRedirectUrl() { return "marchlit%3A%2F%2FhandleFitbitAuth"; }

std::string FitbitFuncs::GetAuthorizationUrl(const std::string& application_id,
                                             const std::string& redirect_uri) {
    const double clock = (DateTime::Now() - DateTime(1970, 1, 1)).TotalMilliseconds();
    // With response_type=token the token comes back in the link itself, behind a '#', where
    // GetAccessToken looks for it. The requested lifetime of 31536000 seconds is 365 days.
    return fmt::format(
        "{}/oauth2/"
        "authorize?response_type=token&client_id={}&redirect_uri={}&scope=activity&expires_in=31536000"
        "&timestamp={:.0f}",
        Settings::Get("fitbit.signInAddress"), application_id, redirect_uri, clock);
}

bool FitbitFuncs::CanHandleURL(std::string_view url) { return url.find(REDIRECT) != std::string_view::npos; }

void FitbitFuncs::HandelURL(std::string_view url, const FitbitAuthDelegate& callback) {
    if (!IsSigningIn()) return engine::LogWarning("a link with a Fitbit token came unasked, and is refused");
    // The mark is emptied before the callback runs. The other way round, a new sign-in begun by
    // the callback would lose its own mark.
    RememberSignIn("");
    const std::string token = GetAccessToken(url);
    callback(!token.empty(), token, token.empty() ? "Could not parser access token from redirect URI." : "");
}

std::string FitbitFuncs::GetAccessToken(std::string_view redirect_uri) {
    const std::string start = std::string(REDIRECT) + "#";
    if (const size_t at = redirect_uri.find(start); at != std::string_view::npos)
        redirect_uri.remove_prefix(at + start.size());
    for (const std::string_view piece : engine::Split(redirect_uri, '&')) {
        const std::vector<std::string_view> parts = engine::Split(piece, '=');
        if (parts[0] == "access_token") return parts.size() > 1 ? std::string(parts[1]) : "";
    }
    return "";
}

// --------------------------------------------------------------------------------------------------- steps

void FitbitFuncs::SyncSteps(const std::string& token, DateTime start, DateTime end,
                            FitbitSyncDelegate callback) {
    // With an address the callback comes later, from the routine; without one it runs before
    // SyncSteps returns. Callers must cope with both.
    if (!Settings::Get("fitbit.address").empty()) {
        engine::Engine::Current().GetRoutines().Start(
            AskForSteps(GetDataRequestUri(start, end), token, std::move(callback)));
        return;
    }
    OnRequestResponse(
        NativePlugins::Call<std::string>(NativeClasses::Fitbit, "GetSteps",
                                         {DateTimeUtil::ToDayString(start), DateTimeUtil::ToDayString(end)}),
        callback);
}

std::string FitbitFuncs::GetDataRequestUri(DateTime start, DateTime end) {
    // The "-" in the path stands for the user to whom the token belongs.
    return fmt::format("{}/1/user/-/activities/steps/date/{}/{}.json", Settings::Get("fitbit.address"),
                       DateTimeUtil::ToDayString(start), DateTimeUtil::ToDayString(end));
}

void FitbitFuncs::OnRequestResponse(const std::string& response, const FitbitSyncDelegate& callback) {
    if (response.empty()) return callback(false, nullptr, "Response is Null!");
    // The callback gets a pointer to this local object, so it must copy what it wants to keep. A
    // refused or malformed answer also passes an object, one without steps.
    const FitbitJson json = FitbitJson::Parser(response);
    callback(!json.IsError, &json, json.ErrorMessage);
}

FitbitJson FitbitJson::Parser(std::string_view textData) {
    const engine::Json json = engine::Json::Parse(textData);
    // Errors are looked for first, because such an answer needn't have a list of steps. Even an
    // empty "errors" list makes the answer a failure.
    if (json.IsObject() && !json["errors"].IsNothing()) {
        const auto& errors = json["errors"].Elements();
        const engine::Json first = errors.empty() ? engine::Json() : errors[0];
        return {true, first["message"].Text(), first["errorType"].Text(), {}};
    }
    if (!json["activities-steps"].IsList())
        return {true, "FitbitJson Parser Error: textData format error! ", FitbitFuncs::INVALID_FORMAT, {}};
    FitbitJson answer;
    for (const engine::Json& day : json["activities-steps"].Elements()) {
        const engine::Json& value = day["value"];
        // The count may be text or a number. A number is clamped before the cast, as converting a
        // double outside the range of int32_t is undefined. A day whose text can't be read is left
        // out, and of two entries for one day the later stays.
        const auto steps = value.IsText()
                               ? engine::ReadNumber<int32_t>(value.Text())
                               : std::optional(int32_t(std::clamp(value.Number(), 0.0, double(INT32_MAX))));
        if (steps && !day["dateTime"].Text().empty()) answer.activitiesSteps[day["dateTime"].Text()] = *steps;
    }
    return answer;
}

int64_t FitbitJson::GetTotalSteps() const {
    // Added up in 64 bits: two days of 2,000,000,000 steps would already overflow an int32_t.
    int64_t total = 0;
    for (const auto& [day, steps] : activitiesSteps) total += steps;
    return total;
}

int32_t FitbitJson::GetSpecificDaySteps(const std::string& day) const {
    const auto found = activitiesSteps.find(day);
    return found == activitiesSteps.end() ? 0 : found->second;
}

}  // namespace game
