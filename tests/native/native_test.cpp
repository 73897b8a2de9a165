#include <httplib.h>

#include <chrono>
#include <mutex>
#include <thread>

#include "app/app_log.h"
#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "engine/files/whole_file.h"
#include "engine/input/keyboard.h"
#include "native/crash_reports.h"
#include "native/desktop_phone.h"
#include "native/native_classes.h"
#include "native/native_permission_tools_wrapper.h"
#include "native/native_plugins.h"
#include "native/native_wrappers.h"
#include "native/permissions.h"
#include "net/api_manager.h"
#include "net/multipart_form.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "startup/app_context_message_receiver.h"
#include "startup/app_events.h"
#include "tests/own_folder.h"
#include "tests/run_until.h"
#include "tests/ui/page_fixture.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using Permission = NativePermissionToolsWrapper::PermissionDefines;

class NativeTest : public PagesTest {
  protected:
    NativeTest() {
        device.facts.cacheFolder = device.facts.dataFolder = folder;
        Settings::Reset();
        DesktopPhone::Reset();
    }
    void TearDown() override {
        PagesTest::TearDown();
        CrashReports::isCrashReportClose = true;
        AppState::SetCurrentUserContext(nullptr);
        Permissions::hasWritePermissionEnable = true;
        DesktopPhone::Reset();
        Settings::Reset();
    }

    const OwnFolder own;
    const fs::path folder = own.path;
};

TEST_F(NativeTest, ThePlayerIsAskedForPermissions) {
    engine::Node::Create("AppContext")->Add<AppContextMessageReceiver>();
    std::vector<std::string> answers;
    for (const auto& [type, name] : {std::pair(MessageType::Model_Permission_Granted, "granted"),
                                     std::pair(MessageType::Model_Permission_Denied, "denied")})
        MessageCenter::AddListener(type, [&, name = std::string(name)](Message& message) {
            answers.push_back(fmt::format("{} {}", name, message.Get<int>("permission")));
        });
    Settings::Set("phone.storagePermission", "asked");
    Settings::Set("phone.activityPermission", "denied");
    EXPECT_FALSE(NativePermissionToolsWrapper::HasGrantPermission(Permission::WRITE_EXTERNAL_STORAGE));
    Permissions::ShowWriteStoragePermissionDialog("", "");
    Permissions::ShowActivityRecognitionPermissionDialog();
    EXPECT_TRUE(answers.empty()) << "the phone answers later";
    RunFrames(2);
    EXPECT_THAT(answers, ElementsAre("granted 1", "denied 2"));
    EXPECT_TRUE(NativePermissionToolsWrapper::HasGrantPermission(Permission::WRITE_EXTERNAL_STORAGE));
}

TEST_F(NativeTest, OnlyWholeAnswersCount) {
    struct Case {
        const char* answer;
        std::optional<MessageType> told;
    };
    std::vector<MessageType> told;
    for (const MessageType type :
         {MessageType::Model_Permission_Granted, MessageType::Model_Permission_Denied,
          MessageType::Model_Permission_Needed, MessageType::Model_Permission_BackKeyPressed})
        MessageCenter::AddListener(type, [&told, type](Message&) { told.push_back(type); });
    const auto before = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    for (const Case& each :
         {Case{R"({"permissionValue":1,"result":"PERMISSION_NEEDED"})", MessageType::Model_Permission_Needed},
          Case{R"({"backKeyPressed":false})", MessageType::Model_Permission_BackKeyPressed},
          Case{R"({"permissionValue":1})", {}}, Case{R"({"permissionValue":1,"result":"PERHAPS"})", {}},
          Case{R"({"permissionValue":"x","result":"PERMISSION_GRANTED"})", {}}, Case{"[1]", {}},
          Case{"{", {}}}) {
        told.clear();
        Permissions::OnPermissionRequestCallbackInternal(each.answer);
        EXPECT_EQ(told.size(), each.told ? 1u : 0u) << each.answer;
        if (each.told && !told.empty()) EXPECT_EQ(told[0], *each.told) << each.answer;
    }
    engine::SetLogWriter(before);
    EXPECT_FALSE(Permissions::hasWritePermissionEnable);
}

TEST_F(NativeTest, LinksThatInviteToAFriendshipAreRemembered) {
    engine::Node::Create("AppContext")->Add<AppContextMessageReceiver>();
    std::string log;
    const auto before =
        engine::SetLogWriter([&](engine::LogKind, std::string_view text) { log += std::string(text); });
    for (const auto& [link, friendId] :
         {std::pair("marchlit://addFriend?id=AB12", "AB12"), std::pair("marchlit://addFriend?id", ""),
          std::pair("marchlit://addFriend?x=1", ""), std::pair("https://elsewhere/?id=7", "")}) {
        AppEvents::sharedLinkFriendID.clear();
        engine.GetScene().SendMessage("AppContext", "OnOpenURL", link);
        EXPECT_EQ(AppEvents::sharedLinkFriendID, friendId) << link;
    }
    engine::SetLogWriter(before);
    EXPECT_EQ(log, "") << "a link may carry a key to the player's health data";
    EXPECT_THAT(AppEvents::ParseQueryString("marchlit://x?a=1&b&c=2=3"),
                ElementsAre(std::pair("a", "1"), std::pair("b", ""), std::pair("c", "")));
}

TEST_F(NativeTest, APhoneOnADeskWalksAndRemembers) {
    NativeClipboardWrapper::ExportStringToClipboard("code");
    EXPECT_EQ(NativeClipboardWrapper::ImportStringFromClipboard(), "code");
    NativeShareWrapper::Share("look", "picture.png", "", "subject");
    ASSERT_EQ(DesktopPhone::Current().shares.size(), 1u);
    EXPECT_EQ(DesktopPhone::Current().shares[0].subject, "subject");
    DesktopPhone::Current().Walk(700);
    DesktopPhone::Current().Walk(300);
    DesktopPhone::Current().OnKey(engine::Key::Walk);
    EXPECT_EQ(DesktopPhone::Current().StepsBetween(0, INT64_MAX), 1100);
    engine::Node::Create("AppContext")->Add<AppContextMessageReceiver>();
    int backs = 0;
    MessageCenter::AddListener(MessageType::AndroidDeviceBackbuttonPressed, [&](Message&) { ++backs; });
    DesktopPhone::Current().OnKey(engine::Key::Back);
    RunFrames(2);
    EXPECT_EQ(backs, 1);
}

TEST_F(NativeTest, AnErrorIsReportedOnceAServerTakesIt) {
    server::GameServer gameServer{folder / "members.bin"};
    server::HttpHost host{gameServer};
    Settings::Set("server.log", host.GetAddress());
    const auto before = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    const fs::path report = CrashReporterWrapper::GetLogFilePath();
    CrashReports::RegisterLogException();
    CrashReports::RegisterLogException();
    engine::LogError("nobody is signed in");
    EXPECT_FALSE(fs::exists(report));

    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player-1"));
    AppState::CurrentUserContext()->model().userName = "Wanda";
    AppState::CurrentUserContext()->model().FitbitToken = "secret";
    gameServer.SetFault("v1/errorlog/submit", {server::Fault::Kind::HttpError});
    CrashReports::InitCrashReporter();
    engine::LogWarning("no error");
    EXPECT_FALSE(fs::exists(report));
    engine::LogError("something broke");
    ASSERT_TRUE(fs::exists(report));
    RunFrames(3);
    RunUntil([] { return APIManager::CountRunningRequests() == 0; });
    EXPECT_TRUE(fs::exists(report)) << "kept until it has arrived";

    gameServer.ClearFaults();
    const std::string written = *engine::ReadFile(report);
    EXPECT_THAT(written, testing::HasSubstr("Wanda"));
    EXPECT_THAT(written, testing::Not(testing::HasSubstr("secret")));
    ASSERT_TRUE(engine::WriteFile(report, R"({"crashTime":1})"));
    CrashReports::InitCrashReporter();
    RunFrames(3);
    EXPECT_EQ(APIManager::CountRunningRequests(), 0) << "no report is sent in part";
    EXPECT_TRUE(fs::exists(report));

    ASSERT_TRUE(engine::WriteFile(report, written));
    CrashReports::InitCrashReporter();
    RunUntil([&] { return !fs::exists(report); });
    CrashReports::OnCloseCrashReport();
    engine::LogError("after the end");
    EXPECT_FALSE(fs::exists(report));
    engine::SetLogWriter(before);
}

TEST_F(NativeTest, ReportsGoOneByOneAndANewerOneStays) {
    server::GameServer gameServer{folder / "members.bin"};
    server::HttpHost host{gameServer};
    Settings::Set("server.log", host.GetAddress());
    const auto before = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player-1"));
    CrashReports::RegisterLogException();
    CrashReports::InitCrashReporter();
    gameServer.SetFault("v1/errorlog/submit", {.kind = server::Fault::Kind::Delay, .seconds = 0.2});
    engine::LogError("first");
    engine::LogError("second");
    RunUntil([] { return APIManager::CountRunningRequests() > 0; });
    EXPECT_EQ(APIManager::CountRunningRequests(), 1u);
    engine::LogError("third");
    RunUntil([] { return APIManager::CountRunningRequests() == 0; });
    const auto kept = engine::ReadFile(CrashReporterWrapper::GetLogFilePath());
    ASSERT_TRUE(kept) << "the server has only the report before it";
    EXPECT_THAT(*kept, testing::HasSubstr("third"));
    engine::SetLogWriter(before);
}

TEST_F(NativeTest, AnErrorOfEveryFrameIsWrittenDownOnce) {
    const auto before = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    DesktopPhone::Current();
    std::vector<std::string> written;
    NativePlugins::Register(NativeClasses::CrashReporterTools, "OnEngineCrashTrigger",
                            [&](const NativeArguments& arguments) {
                                written.push_back(arguments.Get<std::string>(1));
                                return NativeValue();
                            });
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player-1"));
    CrashReports::RegisterLogException();
    for (int frame = 0; frame < 10; ++frame) engine::LogError("a table is damaged");
    engine::LogError("and something else");
    engine::LogError("a table is damaged");
    EXPECT_THAT(written, ElementsAre("a table is damaged", "and something else", "a table is damaged"));
    engine::SetLogWriter(before);
}

TEST_F(NativeTest, AFailedUploadDoesntReportItself) {
    std::vector<std::string> errors;
    const auto before = engine::SetLogWriter([&](engine::LogKind kind, std::string_view text) {
        if (kind == engine::LogKind::Error) errors.emplace_back(text);
    });
    Settings::Set("server.logCollection", "http://127.0.0.1:9");
    ASSERT_TRUE(engine::WriteFile(AppLog::XLOG_LOGS_DIR() / "game_20260101.log", "text"));
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player-1"));
    CrashReports::RegisterLogException();
    CrashReports::UploadLogFiles();
    RunUntil([&] { return !errors.empty(); });
    EXPECT_FALSE(fs::exists(CrashReporterWrapper::GetLogFilePath()));
    engine::LogError("another error");
    EXPECT_TRUE(fs::exists(CrashReporterWrapper::GetLogFilePath()));
    engine::SetLogWriter(before);
}

TEST_F(NativeTest, ThePlayerSendsHisOldestLog) {
    httplib::Server collector;
    collector.set_keep_alive_max_count(1);  // it ends at once
    std::mutex lock;
    std::vector<std::string> received;
    collector.Post("/submitLog", [&](const httplib::Request& request, httplib::Response&) {
        const std::lock_guard guard(lock);
        const auto text = [&](const char* name) { return request.get_file_value(name).content; };
        received.push_back(text("log") + " of " + text("date") + " by " + text("shortId"));
    });
    Settings::Set("server.logCollection",
                  fmt::format("http://127.0.0.1:{}", collector.bind_to_any_port("127.0.0.1")));
    std::thread thread([&] { collector.listen_after_bind(); });
    ASSERT_TRUE(engine::WriteFile(AppLog::XLOG_LOGS_DIR() / "game_20260102.log", "newer"));
    ASSERT_TRUE(engine::WriteFile(AppLog::XLOG_LOGS_DIR() / "game_20260101.log", "older"));
    CrashReports::UploadLogFiles();
    RunUntil([&] {
        const std::lock_guard guard(lock);
        return !received.empty();
    });
    collector.stop();
    thread.join();
    EXPECT_THAT(received, ElementsAre("older of game_20260101 by NoShortID"));
}

TEST(MultipartFormTest, PartsCantEndEachOther) {
    MultipartForm form;
    form.AddText("date", "today");
    form.AddFile("log", "a\"b\r\n.txt", "line\r\n--form");
    const std::string boundary = form.GetContentType().substr(form.GetContentType().find('=') + 1);
    EXPECT_EQ(form.GetBody(),
              "--" + boundary +
                  "\r\nContent-Disposition: form-data; name=\"date\"\r\n"
                  "Content-Type: text/plain; charset=utf-8\r\n\r\ntoday\r\n--" +
                  boundary +
                  "\r\nContent-Disposition: form-data; name=\"log\"; filename=\"a_b__.txt\"\r\n"
                  "Content-Type: application/octet-stream\r\n\r\nline\r\n--form\r\n--" +
                  boundary + "--\r\n");
}

}  // namespace
}  // namespace game
