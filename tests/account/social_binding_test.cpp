#include "account/social_binding.h"

#include "account/social_accounts.h"
#include "app/app_models.h"
#include "native/sdks.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using marchlit::protobuf::APIResponseData;

class SocialBindingTest : public PlayerFixture {
  protected:
    SocialBindingTest() {
        EXPECT_TRUE(AppModels::LoadAppModel());
        SignIn();
    }
    ~SocialBindingTest() override {
        Sdks::scriptedSocial = {};
        Sdks::scriptedGameService = {};
    }

    static std::string Bound(SNSPlatform platform) {
        const SNSUserModel* user = SocialBinding::GetSNSUserModel(platform);
        return user ? user->snsUserId : "";
    }
    // A login whose server knows one account of each network.
    static void LogIn() {
        marchlit::protobuf::MemberLoginResponseData login;
        for (const char* network : {"facebook", "GooglePlay", "Elsewhere"}) {
            auto* account = login.mutable_member()->add_account();
            account->set_service(network);
            account->set_accountid("server's");
        }
        SocialBinding::HandleUserSocialPlatformContent(login);
        SaveUserModelOnly(AppState::CurrentUserContext()->model());
    }
    static CustomDouble CountGems() { return player<Wallet>().GetCurrencyCount(CurrencyType::GEM); }
};

TEST_F(SocialBindingTest, TheFirstBindingIsThankedForOnce) {
    const CustomDouble gems = CountGems();
    for (int round = 0; round < 2; ++round) {
        SocialBinding::AccountConnect(SNSPlatform::Facebook, "mira", false);
        EXPECT_EQ(Bound(SNSPlatform::Facebook), "mira");
        EXPECT_EQ(CountGems(), gems + 50);
        SocialBinding::PerformSNSLogout(SNSPlatform::Facebook);
        EXPECT_EQ(Bound(SNSPlatform::Facebook), "");
    }
}

TEST_F(SocialBindingTest, AnAccountTakenOverStaysBoundAfterARestart) {
    SocialBinding::AccountReplace(SNSPlatform::Facebook, "mira");
    SignIn();
    EXPECT_EQ(Bound(SNSPlatform::Facebook), "mira");
}

// He chooses which game he wants to keep, whatever else the answer says.
TEST_F(SocialBindingTest, AnAccountWithAnotherGameIsNotBoundYet) {
    const auto data = std::make_shared<APIResponseData>();
    data->mutable_accountconnect()->add_members()->set_token("other");
    for (const bool isSuccess : {true, false}) {
        server.answer = {.isAnswered = true, .isSuccess = isSuccess, .data = data};
        SocialBinding::AccountConnect(SNSPlatform::Facebook, "mira", false);
        EXPECT_EQ(Bound(SNSPlatform::Facebook), "");
    }
    EXPECT_EQ(dialogs.pages.size(), 2u);
}

TEST_F(SocialBindingTest, WhoKeepsThePhonesGameIsBoundToIt) {
    const CustomDouble gems = CountGems();
    SocialBinding::AccountReplace(SNSPlatform::Facebook, "mira");
    EXPECT_EQ(Bound(SNSPlatform::Facebook), "mira");
    EXPECT_EQ(CountGems(), gems + 50);
}

// Whoever is signed in on the phone is bound, not whom the server remembers. Once nobody was, the phone isn't
// asked again until he signs in himself.
TEST_F(SocialBindingTest, ThePhonesOwnServiceGoesBeforeTheServersMemory) {
    Sdks::scriptedGameService.account = "phone's";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "phone's");
    EXPECT_EQ(Bound(SNSPlatform::Facebook), "server's");
    EXPECT_EQ(model().BindedSNSPlantforms.size(), 2u);

    Sdks::scriptedGameService.account = "";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "") << "he has signed out there";
    Sdks::scriptedGameService.account = "phone's";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "server's");

    SocialBinding::PerformSNSLogin(SNSPlatform::GooglePlay);
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "phone's");
    Sdks::scriptedGameService.account = "another";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "another");
}

TEST_F(SocialBindingTest, WhatHisNetworkDoesntTellStaysAsItWas) {
    Sdks::scriptedSocial.signedIn = "mira";
    Sdks::scriptedSocial.profile =
        R"({"name": "Mira", "email": "mira@example.org", "picture": {"url": "x"}})";
    SocialBinding::FacebookUserProfileAPI();
    Sdks::scriptedSocial.profile = R"({"name": null, "email": "new@example.org"})";
    SocialBinding::FacebookUserProfileAPI();
    ASSERT_EQ(model().SocialProfiles.size(), 1u);
    EXPECT_EQ(model().SocialProfiles[0]->userName, "Mira");
    EXPECT_EQ(model().SocialProfiles[0]->email, "new@example.org");
    EXPECT_EQ(model().SocialProfiles[0]->picture, R"({"url":"x"})");
}

TEST_F(SocialBindingTest, AnIPhonesOwnServiceIsGameCenter) {
    device.facts.platform = "iOS";
    Sdks::scriptedGameService.account = "phone's";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GameCenter), "phone's");
    EXPECT_EQ(Bound(SNSPlatform::GooglePlay), "server's");

    Sdks::scriptedGameService.account = "";
    LogIn();
    EXPECT_EQ(Bound(SNSPlatform::GameCenter), "phone's") << "who isn't signed in there just now keeps it";
}

}  // namespace
}  // namespace game
