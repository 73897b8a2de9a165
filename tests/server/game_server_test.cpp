#include "server/game_server.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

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

TEST_F(GameServerTest, ARequestThatCantBeReadIsRefusedAndChangesNothing) {
    GameServer server(m_file, m_folder / "patch");
    const std::string token = LogIn(server).token();
    MemberUpdateRequest update;
    update.set_username("Mira");
    update.mutable_gamedata()->set_data("the whole state");
    const std::string body = update.SerializeAsString();
    ASSERT_TRUE(Ask(server, "member/update", body, token).issuccess());
    EXPECT_FALSE(Ask(server, "member/update", body.substr(0, body.size() - 1), token).issuccess());
    MemberRestoreRequest restore;
    restore.set_token(token);
    const auto member =
        Ask(server, "member/restore", restore.SerializeAsString()).data().memberrestore().member();
    EXPECT_EQ(member.username(), "Mira");
    EXPECT_EQ(member.gamedata().data(), "the whole state");
}

TEST_F(GameServerTest, ShowsNoFileButThoseOfThePatch) {
    fs::create_directories(m_folder / "patch");
    std::ofstream(m_folder / "patch/story") << "piece";
    std::ofstream(m_folder / "secret") << "secret";
    GameServer server(m_file, m_folder / "patch");
    GameServer without(m_file);
    const auto ask = [](GameServer& server, const std::string& path) {
        return server.Handle({.path = "patch/1/Android/" + path, .headers = {}, .body = ""});
    };
    EXPECT_EQ(ask(server, "story").body, "piece");
    for (const std::string& path : {std::string("../secret"), (m_folder / "secret").string()}) {
        EXPECT_EQ(ask(server, path).status, 404) << path;
        EXPECT_EQ(ask(without, path).status, 404) << path;
    }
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
