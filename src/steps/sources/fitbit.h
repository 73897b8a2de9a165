#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "app/date_time.h"

namespace game {

// What Fitbit answers to a question for steps.
struct FitbitJson {
    bool IsError = false;
    std::string ErrorMessage;
    std::string ErrorType;
    std::map<std::string, int32_t> activitiesSteps;  // by day

    static FitbitJson Parser(std::string_view textData);
    int64_t GetTotalSteps() const;
    int32_t GetSpecificDaySteps(const std::string& day) const;
};

// Fitbit's web service. The player signs in there in his browser, which comes back to the game with a link
// that holds a token; the token opens his daily steps. The addresses are settings: without them a stand-in on
// this computer answers.
class FitbitFuncs {
  public:
    static constexpr const char* INVALID_CLIENT = "invalid_client";
    static constexpr const char* INVALID_FORMAT = "invalid_format";

    using FitbitAuthDelegate =
        std::function<void(bool success, const std::string& token, const std::string& errorMessage)>;
    // Without an answer there is nothing but an error message.
    using FitbitSyncDelegate =
        std::function<void(bool success, const FitbitJson* fitbitJson, const std::string& errorMessage)>;

    static void AuthAndGetToken();
    static std::string GetRedirectUrl();
    static std::string GetAuthorizationUrl(const std::string& application_id,
                                           const std::string& redirect_uri);

    static bool CanHandleURL(std::string_view url);
    // Any app and any web page can open such a link: one that comes while nobody signs in is refused, and the
    // callback isn't called.
    static void HandelURL(std::string_view url, const FitbitAuthDelegate& callback);
    // Empty when the link has none.
    static std::string GetAccessToken(std::string_view redirect_uri);

    static void SyncSteps(const std::string& token, DateTime start, DateTime end,
                          FitbitSyncDelegate callback);
    static std::string GetDataRequestUri(DateTime start, DateTime end);
    static void OnRequestResponse(const std::string& response, const FitbitSyncDelegate& callback);
};

}  // namespace game
