// The phone may die at any moment while its player signs in, takes a backup, chooses between two saves or
// moves to another server. Each of his games is there afterwards, whole, and as far as it was.
#include "account/cloud_backup.h"
#include "account/social_accounts.h"
#include "proto/server_state.pb.h"
#include "tests/account/phone_fixture.h"
#include "tests/run_and_kill.h"

namespace game {
namespace {

using Torvane::Game::PBServerAccountConflictModel;
using Torvane::Game::PBServerServerModel;

class KilledChoicesTest : public PhoneFixture {
  protected:
    PBServerServerModel FindServer(const std::string& serverId) {
        marchlit::protobuf::APIResponse reply;
        EXPECT_TRUE(reply.ParseFromString(Ask("member/checkServers", "")));
        for (const PBServerServerModel& server : reply.data().checkservers().servers())
            if (server.serverid() == serverId) return server;
        return {};
    }
    static std::string GetOtherServer() {
        return AppModels::appModel()->row.currentServerID == "1" ? "2" : "1";
    }
    void MoveToOtherServer() {
        CloudBackup::MemberUpdate(
            true, [&] { EXPECT_TRUE(MemberLogins::MoveToServer(FindServer(GetOtherServer()))); });
        End();
        EXPECT_TRUE(Start());
    }
    // Asks for the backup, as after a failed restore.
    static void Restore() {
        AppModels::appModel()->row.needRetore = true;
        AppModels::SaveAppModel();
        End();
        EXPECT_TRUE(Start());
    }
    // Takes the game of the other server, as after binding an account that knows it.
    void TakeOtherGame() {
        const PBServerServerModel server = FindServer(GetOtherServer());
        PBServerAccountConflictModel other;
        *other.mutable_member() = server.member();
        other.set_token(server.token());
        CloudBackup::MemberUpdate(true, [&] {
            CloudBackup::MemberRestore(other.token(), [&](std::unique_ptr<UserModel> restored) {
                EXPECT_TRUE(
                    CloudBackup::ChooseServerDataComplete(other, SNSPlatform::Facebook, std::move(restored)));
            });
        });
        End();
        EXPECT_TRUE(Start());
    }
    int GoodsOn(const std::string& serverId) {
        if (AppModels::appModel()->row.currentServerID != serverId) MoveToOtherServer();
        EXPECT_EQ(AppModels::appModel()->row.currentServerID, serverId);
        return GoodsOf(model());
    }
};

TEST_F(KilledChoicesTest, LeaveEveryGameWhole) {
    const char* wanted = getenv("RELIABILITY_ROUNDS");
    const int rounds = wanted ? atoi(wanted) : 6;
    ASSERT_TRUE(Start());
    int first = GoodsOn("1"), second = GoodsOn("2");
    for (int round = 0; round < rounds; ++round) {
        End();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) Start();
            Play();
            switch ((round + n) % 4) {
                case 0:
                    return MoveToOtherServer();
                case 1:
                    return Restore();
                case 2:
                    return TakeOtherGame();
                default:
                    End();
                    Start();
            }
        });
        SCOPED_TRACE(round);
        RestartServer();
        ASSERT_TRUE(Start());
        const int firstNow = GoodsOn("1"), secondNow = GoodsOn("2");
        ASSERT_GE(firstNow, first);
        ASSERT_GE(secondNow, second);
        first = firstNow;
        second = secondNow;
    }
    EXPECT_GT(first + second, rounds) << "hardly anything was played";
}

}  // namespace
}  // namespace game
