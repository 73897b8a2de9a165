#include "proto/user_record.pb.h"
#include "proto/wallet_records.pb.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

using namespace marchlit::protobuf;

// Two devices of one player, as the game plays on them: it takes over the save that a login brings.
class BackupsTest : public ServerTest {
  protected:
    BackupsTest() {
        LogIn(phone);
        EXPECT_EQ(Save(phone, "begun"), 0);
        tablet.token = phone.token;  // by their common account
        tablet.playerId = phone.playerId;
    }
    // Uploads a save; returns the error code.
    int Save(const Phone& device, const std::string& state) {
        MemberUpdateRequest update;
        update.mutable_gamedata()->set_data(state);
        return Ask(device, "member/update", update).errorcode();
    }
    std::string SaveFromLogin(Phone& device, bool needsRestore = false) {
        const Login login = LogIn(device, needsRestore);
        return login.member().has_gamedata() ? login.member().gamedata().data() : "none";
    }

    Phone phone{"phone"}, tablet{"tablet"};
};

TEST_F(BackupsTest, TwoDevicesInTurnsGoOnFromEachOthersLastSave) {
    std::string last = "begun";
    for (int day = 0; day < 3; ++day) {
        for (Phone* device : {&tablet, &phone}) {
            EXPECT_EQ(Save(*device, "older"), 1002) << "it has missed " << last;
            EXPECT_EQ(SaveFromLogin(*device), last);
            EXPECT_EQ(SaveFromLogin(*device), "none") << "it would relaunch for ever";
            last = device->deviceId + std::to_string(day);
            EXPECT_EQ(Save(*device, last), 0);
            EXPECT_EQ(SaveFromLogin(*device), "none") << "it has this one";
            Restart();
        }
    }
}

TEST_F(BackupsTest, ASaveWhoseAnswerWasLostComesAgain) {
    Phone deaf = tablet;
    EXPECT_EQ(SaveFromLogin(deaf), "begun");
    EXPECT_EQ(Save(tablet, "older"), 1002);
    EXPECT_EQ(SaveFromLogin(tablet), "begun");
    EXPECT_EQ(Save(phone, "newer"), 0);
    EXPECT_EQ(Save(tablet, "older"), 1002);
    EXPECT_EQ(SaveFromLogin(tablet, true), "newer");
    EXPECT_EQ(Save(tablet, "newest"), 0);
}

TEST_F(BackupsTest, AServerWithoutItsStateLearnsTheGuildCoinsFromTheFirstSave) {
    m_server.reset();
    std::filesystem::remove(m_file);
    Restart();
    LogIn(phone);
    Torvane::Game::PBUserModel player;
    auto& coins = *player.mutable_currency_property()->add_currency_dict();
    coins.set_key(40);
    coins.mutable_value()->set_earned(500);
    coins.mutable_value()->set_spent(120);
    EXPECT_EQ(Save(phone, player.SerializeAsString()), 0);
    coins.mutable_value()->set_earned(9000);
    EXPECT_EQ(Save(phone, player.SerializeAsString()), 0);
    const auto kept = LogIn(phone).member().guildcoin();
    EXPECT_EQ(kept.earned(), 500) << "from then on the server counts";
    EXPECT_EQ(kept.spent(), 120);
}

// What it paid went with the game that the phone has lost.
TEST_F(BackupsTest, ALetterThatTheSaveKnowsNothingOfCanBeCollectedAgain) {
    const auto waits = [&](const Phone& device) {
        const auto letters = GetLetters(device);
        return letters.empty() ? "none" : letters[0].collected() ? "collected" : "waits";
    };
    MailCollectRequest collect;
    MailDeleteRequest remove;
    collect.set_mailid(GetLetters(phone).at(0)._id());
    remove.set_mailid(collect.mailid());
    for (const bool isDeleted : {false, true}) {
        EXPECT_TRUE(Ask(phone, "mail/collect", collect).issuccess());
        if (isDeleted) EXPECT_TRUE(Ask(phone, "mail/delete", remove).issuccess());
        EXPECT_STREQ(waits(phone), isDeleted ? "none" : "collected");
        LogIn(phone);
        EXPECT_STREQ(waits(phone), isDeleted ? "none" : "collected") << "it has kept its game";
        EXPECT_STREQ(waits(tablet), "waits");
        EXPECT_EQ(SaveFromLogin(phone, true), "begun");
        EXPECT_TRUE(LogIn(phone).member().hasunreadmail());
        EXPECT_STREQ(waits(phone), "waits");
    }
    EXPECT_TRUE(Ask(phone, "mail/collect", collect).issuccess());
    EXPECT_EQ(Save(phone, "with the letter"), 0);
    EXPECT_EQ(SaveFromLogin(phone, true), "with the letter");
    LogIn(phone);
    EXPECT_STREQ(waits(phone), "collected");
    EXPECT_EQ(SaveFromLogin(tablet), "with the letter");
    EXPECT_STREQ(waits(tablet), "collected");
}

TEST_F(BackupsTest, ADeviceThatMovedHereByARestoreMaySave) {
    Phone guest{"guest"};
    LogIn(guest);
    MemberRestoreRequest restore;
    restore.set_token(phone.token);
    EXPECT_EQ(Ask(guest, "member/restore", restore).data().memberrestore().member().gamedata().data(),
              "begun");
    guest.token = phone.token;
    guest.playerId = phone.playerId;
    EXPECT_EQ(SaveFromLogin(guest), "none");
    EXPECT_EQ(Save(guest, "played on"), 0);

    Phone reinstalled{"guest"};
    EXPECT_EQ(SaveFromLogin(reinstalled), "played on") << "the device is known by who played on it last";
}

}  // namespace
}  // namespace server
