#include "skins/skin_chests.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/store_records.pb.h"
#include "tests/player/player_fixture.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using Skin = Torvane::Game::PBServerPurchaseSkinModel;

// Ordinary skins 1 and 2, and the rare ones 2 and 3.
class SkinChestsTest : public PlayerFixture, public engine::Trackable {
  protected:
    SkinChestsTest() {
        tables.Write("PBSkinAttributeConfig", "SkinPartID,SkinPartClassTypeID\n1,1\n2,1\n3,2\n");
        tables.Write("PBSkinPackageConfig",
                     "SkinPackageID,CommonSkinPartIDs,CommonSkinPartWeight,RareSkinPartIDs,"
                     "RareSkinPartWeight,PriceCurrencyNum\n1,1|2,10|30,2|3,100|300,25\n2,,,3,10000,25\n");
        SignIn();
        player<Wallet>().EarnCurrency(CurrencyType::SkinVoucher, 50, true);
        MessageCenter::AddListener(MessageType::Shop_OpenChest_Success,
                                   MessageEvent::To<&SkinChestsTest::OnOpened>(this));
    }
    void OnOpened(Message& message) {
        ++opened;
        told = {GetId(message, "Normal"), GetId(message, "Ultra"), message.Get<bool>("P"),
                message.Get<bool>("R")};
    }
    static std::string GetId(const Message& message, const char* slot) {
        const auto skin = message.Get<std::optional<Skin>>(slot);
        return skin ? skin->skinid() : "";
    }
    void Open(int32_t package = 1) {
        player<SkinChests>().OpenSkinChest(SkinChests::GenSkinCellModel(package));
    }
    double Vouchers() { return player<Wallet>().GetCurrencyCount(CurrencyType::SkinVoucher); }

    struct Told {
        std::string normal, rare;
        bool isOwned = false, ownsRare = false;
        bool operator==(const Told&) const = default;
    };
    int opened = 0;
    Told told;
};

TEST_F(SkinChestsTest, GivesWhatHeLacksAndPaysBackWhatHeHas) {
    struct Case {
        std::vector<int32_t> owned;
        std::initializer_list<double> rolls;
        std::vector<int32_t> after;
        double paid;
        Told told;
    };
    const Case cases[] = {
        {{}, {5, 0.5}, {1}, 25, {"1", ""}},
        {{}, {10, 0.02}, {2, 3}, 25, {"2", "3"}},
        {{}, {10, 0.005}, {2}, 12.5, {"2", "", true, true}},  // the rare one came as an ordinary one, too
        {{1, 2}, {0.02}, {1, 2, 3}, 25, {"", "3"}},
        {{1, 2}, {0.5, 1}, {1, 2}, 12.5, {"2", "", true, false}},
        {{1}, {30, 0.5, 0}, {1}, 12.5, {"1", "", true, false}},  // the roll ends behind the last one
    };
    for (const Case& test : cases) {
        model().OwnedSkins = test.owned;
        player<Wallet>().EarnCurrency(CurrencyType::SkinVoucher, 50 - Vouchers(), true);
        ScriptedDice dice(device, test.rolls);
        Open();
        EXPECT_EQ(model().OwnedSkins, test.after);
        EXPECT_EQ(Vouchers(), 50 - test.paid);
        EXPECT_EQ(told, test.told) << told.normal << ' ' << told.rare;
    }
    SignIn();
    EXPECT_EQ(Vouchers(), 37.5);
}

TEST_F(SkinChestsTest, NobodyPaysForNothing) {
    Open(2);  // has no ordinary skins
    model().OwnedSkins = {1, 2, 3};
    Open();
    EXPECT_EQ(dialogs.tips.size(), 1u);
    EXPECT_TRUE(server.calls.empty());

    model().OwnedSkins = {1};
    server.holdsAnswers = true;
    Open();
    Open();
    Open();
    {
        ScriptedDice dice(device, {5, 0.5, /* and now there is but a rare one */ 0.5, 0});
        server.Answer();
    }
    EXPECT_EQ(opened, 2);
    EXPECT_EQ(Vouchers(), 12.5) << "the third one could not be paid";
    EXPECT_EQ(SkinChests::GenSkinCellModel(7), nullptr);
}

}  // namespace
}  // namespace game
