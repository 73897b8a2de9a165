// What a player collects on one phone is collected on his next one, too.
#include "account/social_user_model.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "mail/mail_message_controller.h"
#include "mail/mail_model.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/server_records.pb.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "tests/player/own_server.h"

namespace game {
namespace {

class TwoPhonesTest : public PlayerWithServer {
  protected:
    TwoPhonesTest() : PlayerWithServer(CONTENT_FOLDER "/Server") {
        tables.Write("PBQuestConfig",
                     "QuestID,QuestTypeID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,QuestParameterA,"
                     "QuestRewardCurrencyIDs,QuestRewardCurrencyNum,HideQuest\n1,3,1,99,25,100,1,7,1\n");
        SignIn();
    }
    // The player goes on with another phone, from his backup.
    void TakeNextPhone() {
        const auto backup = ToProtoGameData(model());
        marchlit::protobuf::MemberUpdateRequest update;
        *update.mutable_gamedata() = backup;
        Ask("member/update", update.SerializeAsString());
        SignOut();
        deviceId = "tablet";
        SignInWith(backup);
    }
    static double Gems() { return player<Wallet>().GetCurrencyCount(CurrencyType::GEM); }
    static void ClaimQuest() {
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", 1));
    }
    // The letter that every new player finds.
    static MailMessageController::Mail FindWelcome() {
        player<MailMessageController>().RequestGetMails();
        const auto letters = player<MailMessageController>().GetMails();
        return letters.empty() ? nullptr : letters.back();
    }
};

TEST_F(TwoPhonesTest, KnowTheSameLettersCodesAndQuests) {
    player<Wallet>().EarnCurrency(CurrencyType::COIN, 100, true);
    player<Wallet>().SpendCurrency(CurrencyType::COIN, 100, true);
    const double before = Gems();
    ClaimQuest();
    EXPECT_EQ(Gems(), before + 7);

    const auto welcome = FindWelcome();
    ASSERT_TRUE(welcome && welcome->HasRewardsLeft());
    player<MailMessageController>().RequestCollectMail(welcome->id);
    const double all = Gems();
    EXPECT_GT(all, before + 7);

    // The letter names somebody whose code can be entered.
    const size_t at = welcome->body.find(": ");
    ASSERT_NE(at, std::string::npos);
    player<InviteCodeController>().InviteCode_BindCode(welcome->body.substr(at + 2, 6));
    ASSERT_TRUE(model().inviteCodeModel->bindMember);
    const std::string friendName = model().inviteCodeModel->bindMember->userName;

    TakeNextPhone();
    const auto again = FindWelcome();
    ASSERT_TRUE(again);
    EXPECT_FALSE(again->HasRewardsLeft());
    player<MailMessageController>().RequestCollectMail(again->id);
    ClaimQuest();
    EXPECT_EQ(Gems(), all);
    EXPECT_EQ(player<QuestController>().GetQuestModel(1)->State(), QuestModel::QuestState::Finish);
    player<InviteCodeController>().InviteCode_EnterDetail();
    ASSERT_TRUE(model().inviteCodeModel->bindMember);
    EXPECT_EQ(model().inviteCodeModel->bindMember->userName, friendName);
    EXPECT_FALSE(model().inviteCodeModel->showNewBindCodeFlag);
}

}  // namespace
}  // namespace game
