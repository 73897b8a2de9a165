#include "steps/sources/fitbit.h"

#include <httplib.h>

#include <thread>

#include "engine/files/preferences.h"
#include "startup/app_events.h"
#include "tests/run_until.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class FitbitTest : public StepsFixture {};

TEST_F(FitbitTest, ATokenIsTakenOnlyFromASignInOfThePlayersOwn) {
    Settings::Set("fitbit.clientId", "AB12CD");
    Settings::Set("fitbit.signInAddress", "https://fitbit.example");
    const std::string link = "marchlit://handleFitbitAuth#user_id=7&access_token=secret&token_type=Bearer";
    AppEvents::OnOpenURL(link);
    EXPECT_EQ(model().FitbitToken, "") << "any web page can open such a link";
    player<StepSources>().AuthSyncOption(SyncOption::Fitbit);
    ASSERT_EQ(device.openedUrls.size(), 1u);
    EXPECT_TRUE(device.openedUrls[0].starts_with(
        "https://fitbit.example/oauth2/authorize?response_type=token&client_id=AB12CD&redirect_uri="
        "marchlit%3A%2F%2FhandleFitbitAuth&scope=activity&expires_in=31536000&timestamp="))
        << device.openedUrls[0];
    AppEvents::OnOpenURL("https://elsewhere.example/#access_token=other");
    EXPECT_EQ(model().FitbitToken, "");
    AppEvents::OnOpenURL(link);
    EXPECT_EQ(model().FitbitToken, "secret");
    AppEvents::OnOpenURL("marchlit://handleFitbitAuth#access_token=second");
    EXPECT_EQ(model().FitbitToken, "secret") << "one sign-in brings one token";
    EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(FitbitTest, ASignInOutlivesTheGameButNotForEver) {
    for (const auto& [minutes, isTaken] : {std::pair(90, false), {30, true}}) {
        FitbitFuncs::AuthAndGetToken();
        device.Advance(minutes * 60);
        AppState::SetCurrentUserContext(nullptr);
        AppEvents::OnOpenURL(
            "marchlit://handleFitbitAuth#access_token=late");  // the game has only just started
        SignIn();
        AppState::CurrentUserContext()->InitializeEnterScene();
        EXPECT_EQ(model().FitbitToken, isTaken ? "late" : "") << minutes;
    }
}

TEST_F(FitbitTest, AnswersAreReadAsFarAsTheyGo) {
    struct Case {
        const char* text;
        bool isError;
        const char* type;
        int64_t steps;
    };
    for (
        const Case& each :
        {Case{
             R"({"activities-steps":[{"dateTime":"2021-03-04","value":"700"},{"dateTime":"2021-03-05","value":5}]})",
             false, "", 705},
         Case{R"({"errors":[{"errorType":"invalid_client","message":"no"}]})", true, "invalid_client", 0},
         Case{R"({"errors":[]})", true, "", 0}, Case{"[]", true, "invalid_format", 0},
         Case{R"({"activities-steps":7})", true, "invalid_format", 0},
         Case{R"({"activities-steps":[{"dateTime":"2021-03-05","value":1e20}]})", false, "", INT32_MAX},
         Case{R"({"activities-steps":[1,{"value":"9"},{"dateTime":"2021-03-05","value":"x"}]})", false, "",
              0}}) {
        const FitbitJson json = FitbitJson::Parser(each.text);
        EXPECT_EQ(json.IsError, each.isError) << each.text;
        EXPECT_EQ(json.ErrorType, each.type) << each.text;
        EXPECT_EQ(json.GetTotalSteps(), each.steps) << each.text;
    }
}

TEST_F(FitbitTest, TheRealServiceIsAskedWithTheToken) {
    httplib::Server service;
    std::string asked, token;
    service.Get(".*", [&](const httplib::Request& request, httplib::Response& response) {
        asked = request.path;
        token = request.get_header_value("Authorization");
        response.status = token == "Bearer good" ? 200 : 401;
        response.set_content(token == "Bearer good"
                                 ? R"({"activities-steps":[{"dateTime":"2021-03-05","value":"4321"}]})"
                                 : R"({"errors":[{"errorType":"invalid_client","message":"expired"}]})",
                             "application/json");
    });
    const int port = service.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { service.listen_after_bind(); });
    Settings::Set("fitbit.address", fmt::format("http://127.0.0.1:{}", port));
    StepSources& sources = player<StepSources>();
    sources.OnAuthFitbitFinished(true, "good", "");
    sources.SyncSteps(SyncOption::Fitbit, true);
    RunUntil([&] { return Today().totalSteps == 4321; });
    EXPECT_EQ(asked, "/1/user/-/activities/steps/date/2021-03-05/2021-03-05.json");
    model().FitbitToken = "expired";
    Keep();
    sources.SyncSteps(SyncOption::Fitbit, true);
    RunUntil([&] { return sources.GetSyncAuthState(SyncOption::Fitbit) == SyncAuthState::AuthFailed; });
    service.stop();
    thread.join();
}

}  // namespace
}  // namespace game
