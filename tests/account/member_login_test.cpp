#include "account/member_login.h"

#include "app/app_context.h"
#include "app/app_model.h"
#include "engine/scene/engine.h"
#include "net/api_manager.h"
#include "player/user_context.h"
#include "proto/messages.pb.h"
#include "tests/storage/storage_fixture.h"

namespace game {
namespace {

class MemberLoginTest : public StorageFixture {
  protected:
    ~MemberLoginTest() override {
        APIManager::AbortRequests();
        AppContext::serverData.reset();
        AppContext::SetCurrentUserContext(nullptr);
    }

    engine::Engine engine;
};

TEST_F(MemberLoginTest, OnlyANewDeviceGoesWhereItIsSent) {
    ASSERT_TRUE(AppContext::LoadAppModel());
    EXPECT_EQ(AppContext::GetServerName("3"), "") << "there is no list yet";
    const auto list = std::make_shared<MemberLogins::ServerList>();
    list->set_recommendedserverid("3");
    list->add_servers()->set_serverid("3");
    list->mutable_servers(0)->set_servername("Harbour");
    AppContext::serverData = list;
    EXPECT_EQ(AppContext::GetServerName("3"), "Harbour");
    EXPECT_EQ(AppContext::GetServerName("4"), "");

    DBAppModel& row = AppContext::appModel()->row;
    for (const auto& [server, token, chosen] :
         {std::tuple("", "", "3"), std::tuple("2", "", "2"), std::tuple("2", "known", "2")}) {
        row.currentServerID = server;
        row.token = token;
        LoginManager::OnGetServerSuccessed();
        EXPECT_EQ(row.currentServerID, chosen) << server << token;
    }
}

// Also when the reply names another server, or no new token.
TEST_F(MemberLoginTest, AnAccountIsKeptWithTheServerItWasAskedOn) {
    ASSERT_TRUE(AppContext::LoadAppModel());
    AppContext::appModel()->row.currentServerID = "2";
    AppContext::appModel()->row.token = "old";
    for (const char* token : {"", "new"}) {
        const auto data = std::make_shared<marchlit::protobuf::APIResponseData>();
        data->mutable_memberlogin()->set_token(token);
        data->mutable_memberlogin()->mutable_member()->set__id(PLAYER);
        data->mutable_memberlogin()->mutable_member()->set_serverid("1");
        AppContext::HandleMemberLogin_Success({.isAnswered = true, .isSuccess = true, .data = data});

        ASSERT_TRUE(AppContext::LoadAppModel()) << "as the next start finds it";
        const std::string kept = *token ? token : "old";
        EXPECT_EQ(AppContext::CurrentUserId(), PLAYER);
        EXPECT_EQ(AppContext::token(), kept);
        EXPECT_EQ(AppContext::appModel()->row.currentServerID, "2");
        ASSERT_EQ(AppContext::MemberModels().size(), 1u);
        EXPECT_EQ(AppContext::MemberModels()[0].serverID, "2");
        EXPECT_EQ(AppContext::MemberModels()[0].token, kept);
    }
}

}  // namespace
}  // namespace game
