// What a player has must survive everything that a phone may do: these tests do it.
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include "app/app_model.h"
#include "app/app_models.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/player_rows.h"
#include "tests/run_and_kill.h"
#include "tests/storage/storage_fixture.h"

namespace game {
namespace {

constexpr int KEPT_GEARS = 3;

class ReliabilityTest : public StorageFixture {
  protected:
    static engine::Result<int> Pay(int total) {
        return DBController::UpdateOrInsert(PLAYER, DBCurrencyQuantity{1, 1'000'000, double(total)});
    }
    static engine::Result<int> GetGear(int n) {
        return DBController::UpdateOrInsert(
            PLAYER,
            DBGearModel{.uuid = std::to_string(n), .gear_random_attribute_ids = std::string(500, 'x')});
    }
    // Action n pays one gem, gets a piece of gear and sells the oldest.
    static engine::Result<void> Act(int n) {
        SaveScope action(PLAYER);
        (void)Pay(n);
        (void)GetGear(n);
        (void)DBController::Delete(PLAYER, DBGearModel{.uuid = std::to_string(n - KEPT_GEARS)});
        return action.Finish();
    }
    // How many actions the file holds; fails when one is there in part.
    static int CountWholeActions() {
        const auto wallet = DBController::QueryFirst<DBCurrencyQuantity>(PLAYER);
        EXPECT_TRUE(wallet) << wallet.GetError().message;
        if (!wallet || !*wallet) return 0;
        const int done = int((*wallet)->spent);
        const auto gears = DBController::QueryAll<DBGearModel>(PLAYER);
        EXPECT_TRUE(gears);
        EXPECT_EQ(int(gears->size()), std::min(done, KEPT_GEARS));
        for (const DBGearModel& gear : *gears) EXPECT_GT(std::stoi(gear.uuid), done - KEPT_GEARS);
        return done;
    }
    // Runs in a process of its own and returns that process.
    template <class Work>
    static pid_t Fork(Work work) {
        DBController::DisposeUserConnection();
        const pid_t child = fork();
        if (child != 0) return child;
        work();
        _exit(0);
    }
};

TEST_F(ReliabilityTest, KilledAtAnyMomentTheFileHoldsWholeActions) {
    // More rounds behind a switch: RELIABILITY_ROUNDS=500
    const char* wanted = getenv("RELIABILITY_ROUNDS");
    const int rounds = wanted ? atoi(wanted) : 30;
    int done = 0;
    for (int round = 0; round < rounds; ++round) {
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) { (void)Act(done + n + 1); });
        const int now = CountWholeActions();
        ASSERT_GE(now, done) << "an action that was there has gone";
        done = now;
    }
    EXPECT_GT(done, rounds) << "hardly anything was written";
}

// Each login is a new player's, on the second server.
TEST_F(ReliabilityTest, KilledDuringALoginItKnowsThePlayerWhollyOrNotAtAll) {
    ASSERT_TRUE(AppModels::LoadAppModel());
    size_t known = 0;
    for (int round = 0; round < 12; ++round) {
        DBController::CloseAppConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            DBAppModel& row = AppModels::appModel()->row;
            row.currentUserId = row.token = std::to_string(known + size_t(n) + 1);
            row.currentServerID = "2";
            AppModels::MemberModels().push_back({row.currentUserId, "2", row.token});
            AppModels::SaveAppModel();
        });
        ASSERT_TRUE(AppModels::LoadAppModel());
        known = AppModels::MemberModels().size();
        if (known == 0) continue;
        EXPECT_EQ(AppModels::CurrentUserId(), std::to_string(known));
        EXPECT_EQ(AppModels::appModel()->row.currentServerID, "2");
    }
    EXPECT_GT(known, 12u) << "hardly anybody has signed in";
}

TEST_F(ReliabilityTest, FullDiskIsAnErrorAndCostsNothing) {
    ASSERT_TRUE(Act(1));
    const pid_t child = Fork([] {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{600'000, 600'000};
        setrlimit(RLIMIT_FSIZE, &limit);
        int n = 2;
        while (n < 5000 && Act(n)) ++n;
        // The player goes on. Each of his actions tries to save everything, and fails.
        FullSaveScope::SetSaveAll([&](const std::string& userId) {
            const FullSaveScope fullSave(userId);
            (void)Pay(n);
            for (int gear = n - KEPT_GEARS + 1; gear <= n; ++gear) (void)GetGear(gear);
        });
        int failures = 0;
        for (const int end = n + 50; n < end; ++n) failures += Act(n) ? 0 : 1;
        _exit(failures > 0 ? 7 : 8);
    });
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 7) << "the disk was never full, or nobody was told";
    EXPECT_GT(CountWholeActions(), 1);
}

TEST_F(ReliabilityTest, WithNothingFreeOnTheDiskThePlayerReadsWhatHeHas) {
    ASSERT_TRUE(Act(1));
    const pid_t child = Fork([] {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{0, 0};
        setrlimit(RLIMIT_FSIZE, &limit);
        const auto wallet = DBController::QueryFirst<DBCurrencyQuantity>(PLAYER);
        _exit(wallet && *wallet && !Act(2) ? 7 : 8);
    });
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 7);
    EXPECT_EQ(CountWholeActions(), 1);
}

}  // namespace
}  // namespace game
