// A phone may die while a reward is claimed: the reward and the mark that it was paid are there together, or
// neither is.
#include <algorithm>

#include "mail/mail_message_controller.h"
#include "mail/mail_model.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "quests/newcomer_rewards.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "tests/player/player_fixture.h"
#include "tests/run_and_kill.h"

namespace game {
namespace {

constexpr int COUNT = 150, COINS = 10;

class SuddenEndTest : public PlayerFixture {
  protected:
    SuddenEndTest() { device.SetUtcTicks(DateTime(2021, 3, 20, 12, 0, 0).Ticks()); }

    // `claim` gets the number of the next reward, `count` tells how many are marked as paid.
    template <class Claim, class Count>
    void ClaimAndDie(Claim claim, Count count) {
        int done = count();
        // Ends after eight rounds or once 75 of the 150 are paid, so the early rounds always have
        // unpaid rewards ahead of them.
        for (int round = 0; round < 8 && done < COUNT / 2; ++round) {
            // Closed before the run that is killed and opened again by the sign-in, so what is
            // counted afterwards comes from the stored data.
            DBController::DisposeUserConnection();
            // Numbers go on after those already paid, so a round doesn't spend its time on rewards
            // that are gone.
            RunAndKill(device.GetDice(), [&](int n) { claim(done + n); });
            SignIn();
            done = count();
            // With 37 marked there must be 370 coins. 360 would mean a mark without its reward,
            // 380 a reward without its mark.
            EXPECT_EQ(model().currencyProperty[CurrencyType::COIN].Earned, COINS * done);
        }
        // If no claim ever got through, the comparison in each round would hold with nothing on
        // either side and prove nothing.
        EXPECT_GT(done, 0);
    }
};

TEST_F(SuddenEndTest, OfQuests) {
    std::string rows =
        "QuestID,QuestTypeID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,QuestParameterA,"
        "QuestRewardCurrencyIDs,QuestRewardCurrencyNum,HideQuest\n";
    // One point of stamina completes each of these weekly quests, so a single spending makes all
    // of them ready. HideQuest is 1, which keeps claimed quests in the list where they can be
    // counted as finished.
    for (int id = 0; id < COUNT; ++id) rows += fmt::format("{},3,1,99,24,1,4,{},1\n", id + 1, COINS);
    tables.Write("PBQuestConfig", rows);
    SignIn();
    player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 1, true);
    ClaimAndDie(
        [](int n) {
            // Ids in the table begin at 1, rewards are numbered from 0.
            MessageCenter::SendMessage(
                TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", n + 1));
        },
        [] {
            const auto quests = player<QuestController>().GetListedQuests(QuestKind::WEEKLY_QUEST);
            return int(std::ranges::count(quests, QuestModel::QuestState::Finish,
                                          [](const auto& quest) { return quest->State(); }));
        });
}

TEST_F(SuddenEndTest, OfLetters) {
    auto answer = std::make_shared<marchlit::protobuf::APIResponseData>();
    answer->mutable_mailget()->set_lastmailchecktime("2021-03-20T12:00:00.0000000Z");
    // Letters are numbered from 0 like the rewards, so the number of a reward is the letter's id
    // as text. Each brings 10 coins, also written as text.
    for (int id = 0; id < COUNT; ++id) {
        auto& letter = *answer->mutable_mailget()->add_mails();
        letter.set__id(std::to_string(id));
        letter.set_date("2021-03-19T12:00:00Z");
        auto& reward = *letter.add_rewards();
        reward.set_type(1);
        reward.set_itemid("4");
        reward.set_quantity(std::to_string(COINS));
    }
    SignIn();
    // The answer has to be in place before the letters are asked for, as the request takes them
    // from it.
    server.answer.data = answer;
    player<MailMessageController>().RequestGetMails();
    ClaimAndDie(
        [](int n) { player<MailMessageController>().RequestCollectMail(std::to_string(n)); },
        [] {
            const auto letters = player<MailMessageController>().GetMails();
            return int(std::ranges::count_if(letters, [](const auto& mail) { return mail->collected; }));
        });
}

TEST_F(SuddenEndTest, OfNewcomerGifts) {
    std::string rows = "NewBirdAwardID,NewBirdAwardTypes,NewBirdAwardIDs,NewBirdAwardNums\n";
    for (int day = 1; day <= COUNT; ++day) rows += fmt::format("{},2,4,{}\n", day, COINS);
    tables.Write("PBNewBirdAwardConfig", rows);
    SignIn();
    (void)player<NewcomerRewards>().GetGifts();
    // The gifts were asked for once on the first day. After 150 days each of them is due, and the
    // killed runs can collect them one after the other.
    device.Advance(COUNT * 86'400.0);
    ClaimAndDie(
        [](int n) { player<NewcomerRewards>().Collect(player<NewcomerRewards>().GetGifts()[size_t(n)]); },
        [] {
            return int(std::ranges::count_if(player<NewcomerRewards>().GetGifts(),
                                             [](const auto& gift) { return gift->isCollected; }));
        });
}

TEST_F(SuddenEndTest, OfTheSeasonsRewards) {
    tables.Write("PBSeasonpassConfig",
                 "SeasonpassID,StartTime,EndTime,RewardGroupIDs\n1,2021-03-01,2021-05-01,1|1|1\n");
    std::string rows = "RewardID,RewardGroupID,BaseRewardsType,BaseRerwarID,BaseRewardNum\n";
    // One reward for each level and no more, so here the number of levels, not COUNT, limits what
    // can be claimed.
    for (int level = 1; level <= PassDefines::MAX_LEVEL; ++level)
        rows += fmt::format("{},1,1,4,{}\n", level, COINS);
    tables.Write("PBSeasonpassRewardConfig", rows);
    SignIn();
    model().SetLevel(50);
    SaveUserModelOnly(model());
    SignIn();
    // Points for the top level open all rewards beforehand, so the runs do nothing but claim.
    // Levels begin at 1, hence n + 1 below, and each received reward adds one entry to the pass.
    player<PassController>().AddPassPoint(PassDefines::MAX_LEVEL * PassDefines::PER_LEVEL_POINT);
    ClaimAndDie([](int n) { player<PassController>().ReceivePassReward(n + 1, false); },
                [] { return int(player<PassController>().GetPass().Rewards.size()); });
}

}  // namespace
}  // namespace game
