#include "app/badge_rule.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "proto/messages.pb.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class InviteCodeTest : public PlayerFixture {
  protected:
    InviteCodeTest() {
        tables.Write("PBCDkeyAwardConfig",
                     "CDKeyAwardID,CDKeyAwardConditionType,CDKeyAwardConditionParameter\n"
                     "1201,1,1\n1202,2,10\n1203,2,20\n");
        SignIn();
    }
    InviteCodeModel& invite() { return *model().inviteCodeModel; }
    // The rewards that the game then asks for.
    std::vector<int32_t> RiseTo(int32_t level) {
        const size_t before = server.calls.size();
        model().SetLevel(level);
        Keep();
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_LevelUp));
        std::vector<int32_t> claimed;
        for (size_t i = before; i < server.calls.size(); ++i) {
            if (server.calls[i] != "recommend/claimReward") continue;
            marchlit::protobuf::RecommendClaimRewardRequest request;
            request.ParseFromString(server.bodies[i]);
            claimed.push_back(request.rewardid());
        }
        return claimed;
    }
    void Enter(const std::string& code) {
        const auto answer = std::make_shared<marchlit::protobuf::APIResponseData>();
        answer->mutable_recommendenter()->set_recommendcode(code);
        server.answer.data = answer;
        player<InviteCodeController>().InviteCode_EnterDetail();
        server.answer.data = nullptr;
    }
};

TEST_F(InviteCodeTest, MarksFollowTheLevel) {
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::InviteCode_Bind));
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::InviteCode_Share));
    RiseTo(30);
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::Home_Button_InviteCode));
    Enter("ABCDEF");
    EXPECT_FALSE(invite().generateInviteCodeComplete) << "he can't give it away yet";
    RiseTo(33);
    SignIn();
    model().SetLevel(33);
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::InviteCode_Share));
    Enter("ABCDEF");
    invite().showNewInviteCodeFlag = false;
    Keep();
    RiseTo(34);
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::InviteCode_Share)) << "he knows his code";
}

TEST_F(InviteCodeTest, ACodeIsEnteredOnce) {
    server.Refuse();
    player<InviteCodeController>().InviteCode_BindCode("ABCDEF");
    EXPECT_FALSE(invite().bindInviteCodeComplete);
    server.Allow();
    const auto answer = std::make_shared<marchlit::protobuf::APIResponseData>();
    answer->mutable_recommendbindcode()->mutable_bindmember()->set_username("Lena");
    server.answer.data = answer;
    player<InviteCodeController>().InviteCode_BindCode("ABCDEF");
    SignIn();
    EXPECT_TRUE(invite().bindInviteCodeComplete);
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::InviteCode_Bind)) << "nobody is asked any more";
}

TEST_F(InviteCodeTest, OneStepIsClaimedWithEachLevel) {
    EXPECT_THAT(RiseTo(12), IsEmpty()) << "nobody has brought him";
    invite().bindInviteCodeComplete = true;
    server.Refuse();
    EXPECT_THAT(RiseTo(13), ElementsAre(1201));
    server.Allow();
    EXPECT_THAT(RiseTo(14), ElementsAre(1201)) << "until the server has said yes";
    EXPECT_THAT(RiseTo(15), ElementsAre(1202));
    EXPECT_THAT(RiseTo(16), IsEmpty());
    SignIn();
    EXPECT_THAT(RiseTo(20), ElementsAre(1203));
    EXPECT_THAT(RiseTo(21), IsEmpty());
}

}  // namespace
}  // namespace game
