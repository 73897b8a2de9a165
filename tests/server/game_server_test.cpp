#include "server/game_server.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "proto/messages.pb.h"

namespace server {
namespace {

namespace fs = std::filesystem;
using namespace marchlit::protobuf;

class GameServerTest : public testing::Test {
  protected:
    GameServerTest() { fs::remove_all(m_folder); }
    ~GameServerTest() override { fs::remove_all(m_folder); }

    static APIResponse Ask(GameServer& server, const std::string& path, const std::string& body,
                           const std::string& token = "") {
        APIResponse reply;
        EXPECT_TRUE(reply.ParseFromString(
            server.Handle({.path = path, .headers = {{"token", token}}, .body = body}).body));
        return reply;
    }
    static MemberLoginResponseData LogIn(GameServer& server, const std::string& device = "phone") {
        MemberLoginRequest request;
        request.set_deviceid(device);
        return Ask(server, "member/login", request.SerializeAsString()).data().memberlogin();
    }

    const fs::path m_folder = fs::path(testing::TempDir()) / "game_server_test";
    const fs::path m_file = m_folder / "state";
};

TEST_F(GameServerTest, AFullDiskKeepsTheLastWholeState) {
    std::string token;
    {
        GameServer server(m_file, m_folder / "patch");
        token = LogIn(server).token();
        fs::create_symlink("/dev/full", m_file.string() + ".new");
        LogIn(server);
    }
    ASSERT_FALSE(fs::is_symlink(m_file)) << "what couldn't be written took the place of the state";
    GameServer next(m_file, m_folder / "patch");
    EXPECT_EQ(LogIn(next).token(), token);
}

TEST_F(GameServerTest, AnAccountIsBoundOnce) {
    GameServer server(m_file, m_folder / "patch");
    const std::string token = LogIn(server).token();
    AccountRequest account;
    account.set_accountid("walker");
    for (int i = 0; i < 2; ++i) Ask(server, "account/connect", account.SerializeAsString(), token);
    EXPECT_EQ(LogIn(server).member().account_size(), 1);
}

TEST_F(GameServerTest, AReplacedAccountLeadsToTheChosenMemberOnly) {
    GameServer server(m_file, m_folder / "patch");
    const std::string first = LogIn(server).token();
    const std::string second = LogIn(server, "tablet").token();
    AccountRequest account;
    account.set_accountid("walker");
    const std::string body = account.SerializeAsString();
    Ask(server, "account/connect", body, first);
    EXPECT_EQ(Ask(server, "account/connect", body, second).data().accountconnect().members_size(), 1);
    Ask(server, "account/replace", body, second);
    EXPECT_EQ(LogIn(server).member().account_size(), 0);
    EXPECT_EQ(LogIn(server, "tablet").member().account_size(), 1);
}

}  // namespace
}  // namespace server
