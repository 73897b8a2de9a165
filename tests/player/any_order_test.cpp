// Whatever costs or brings something is pressed in any order, while answers and questions stay open for as
// long as they like, days pass and the player comes back: he never owes anything, and his file holds all that
// he has.
#include <algorithm>
#include <cstdlib>

#include "app/app_clock.h"
#include "app/identifies.h"
#include "app/static_random.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/modes/battle_model.h"
#include "battles/play_out.h"
#include "battles/tables.h"
#include "book/book_quests.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/dark_rush_model.h"
#include "explore/action_points.h"
#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "explore/explore_teams.h"
#include "gear/gear_bag_extension.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_sales.h"
#include "gear/gear_upgrades.h"
#include "health/daily_health_controller.h"
#include "health/daily_health_model.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_stars.h"
#include "levelmap/land_coins.h"
#include "levelmap/stage_battles.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "levelmap/stamina.h"
#include "levelmap/star_rewards.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_upgrades.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "proto/darkrush_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/runes_config.pb.h"
#include "proto/user_record.pb.h"
#include "quests/newcomer_rewards.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "runes/rune_controller.h"
#include "runes/rune_mining.h"
#include "runes/rune_model.h"
#include "runes/rune_upgrades.h"
#include "skins/skin_chests.h"
#include "steps/step_controller.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "store/fruit_machine_controller.h"
#include "store/fruit_machine_models.h"
#include "store/item_store_controller.h"
#include "store/lottery_controller.h"
#include "store/store_item_model.h"
#include "store/store_purchases.h"
#include "talents/talent_models.h"
#include "talents/talents.h"
#include "tests/player/player_fixture.h"
#include "tournament/tournament_actions.h"
#include "tournament/tournament_model.h"
#include "tournament/tournament_player_model.h"
#include "tournament/tournament_rules.h"

namespace game {
namespace {

using namespace Torvane::Game;

// Each button is a small function that calls the game's controllers as a press would. Calls to the
// server wait in m_open and questions in dialogs.questions, until AnswerOne or SayYesToOne draws
// one of them, so an answer can arrive long after other presses have changed the player. FindDebt
// looks at the currencies after each press, and ExpectToFindAllAgain compares two stocks around a
// new sign-in at the end of each round.
class AnyOrderTest : public PlayerFixture {
  protected:
    AnyOrderTest() {
        device.SetUtcTicks(DateTime(2026, 3, 5, 12, 0, 0).Ticks());  // a season runs
        battles::UseTables("content/tables");
        dialogs.answers = false;
        // The transport looks at neither the address nor the content of a call. It only stores a
        // function that will hand over m_answer, so no callback runs inside the call that asked
        // for it, and each call succeeds once its answer is drawn.
        APIManager::SetTransport(
            [this](const std::string&, const std::string&, const ResponseCallback& callback) {
                m_open.push_back([this, callback] {
                    callback({.isAnswered = true, .isSuccess = true, .data = m_answer});
                });
            });
        SignIn();
        BeFarAhead();
        // The rival is made from the player's formations, so this has to come after BeFarAhead.
        // The request below only puts its answer into m_open, which is why AnswerOne follows it.
        WriteAnswer();
        player<DarkRushController>().Request_EventUpdate();
        AnswerOne();
    }

    // Gives him something to press on: the stages of difficulty 1 are passed, each hero in the
    // table is his, and each pet gets 500 fragments. Several buttons draw from these lists without
    // asking whether they are empty. Signing in again at the end lets the test begin with a player
    // who was loaded, not with the models that were just changed.
    void BeFarAhead() {
        model().SetLevel(90);
        for (const auto& stage : GetAllConfigs<PBStageConfig>())
            if (StageProgress::GetDifficultyOf(stage.stageid()) == 1)
                player<StageProgress>().SetPassStage(stage.stageid(), 3, {1, 2, 3});
        for (const auto& hero : GetAllConfigs<PBHeroConfig>())
            player<HeroController>().ObtainHeroModel(hero.heroid());
        for (const auto& pet : GetAllConfigs<PBPetConfig>())
            player<PetController>().ObtainFragment(pet.petid(), 500, false);
        Keep();
        SignIn();
    }

    // Of each call its own part is read.
    void WriteAnswer() {
        auto& rush = *m_answer->mutable_eventget()->mutable_darkrush();
        for (const auto& stage : GetAllConfigs<PBBlackStageConfig>())
            rush.add_config()->set_eventid(stage.blackstageid());
        // The current event is the first one of the list, so the table needs at least one row.
        rush.mutable_current()->set_eventid(rush.config(0).eventid());
        // The rival has the player's own heroes and pets, so the fights of the tournament are
        // against his equal. The same data serves for a new opponent and for both sides of a
        // result.
        const PBServerTournamentUserModel rival = player<TournamentRules>().GetServerTournamentData(
            *model().heroFormation, PetController::ConvertStringFormation(*model().petFormation_PVP),
            "rival");
        *m_answer->mutable_tournamentrefreshopponent()->mutable_opponent() = rival;
        *m_answer->mutable_tournamentsubmitresult()->mutable_self() = rival;
        *m_answer->mutable_tournamentsubmitresult()->mutable_opponent() = rival;
    }
    // Nothing else can be pressed while there is a battle.
    static void FightOn() {
        // The local pointer keeps the battle alive while it is played out, even if it stops being
        // the current one on the way. Without a battle, or with a finished one, nothing happens.
        const std::shared_ptr<BattleModel> battle = BattleModel::Current();
        if (battle && !battle->isFinish) battles::PlayOut(*battle);
    }

    // --- drawing one of many
    template <class List>
    static auto Draw(const List& list) {
        // The list must not be empty, because the place is drawn from 0 up to its size less one.
        // The entry is returned as a copy, so it does not depend on the list staying unchanged.
        return list[size_t(StaticRandom::Next(int(list.size())))];
    }
    // Draws from the whole table and not from what the player owns or has reached, so the buttons
    // also ask for things he cannot have yet. The row type is named by the caller, and getId picks
    // the id out of it.
    template <class Row, class GetId>
    static int32_t DrawId(GetId getId) {
        std::vector<int32_t> ids;
        for (const Row& row : GetAllConfigs<Row>()) ids.push_back(getId(row));
        return Draw(ids);
    }
    HeroModel& DrawHero() { return *Draw(model().OwnedHeros); }
    std::shared_ptr<PetModel> DrawPet() {
        // The pets are kept by id and cannot be reached by place, so the iterator is moved forward
        // by the number drawn. He needs at least one pet.
        const auto place = StaticRandom::Next(int(model().PetModels.size()));
        return std::next(model().PetModels.begin(), place)->second;
    }

    // Sometimes there is just enough for one of two things.
    void ChangeWallet() {
        constexpr double AMOUNTS[] = {0, 60, 300, 2'000, 100'000, 1e7};
        for (int32_t type = 1; type <= CurrencyType::GEAR_COLLECT_POINT; ++type) {
            // Next(3) gives 0, 1 or 2, and only 0 goes on, so about one in three of the remaining
            // currencies changes each time. The three named here keep what they have.
            if (type == CurrencyType::EXP || type == CurrencyType::PASS_POINT ||
                type == CurrencyType::PowerGem || StaticRandom::Next(3) > 0)
                continue;
            CurrencyQuantity& quantity = model().currencyProperty[type];
            // What he has spent stays as it is, and Earned is set relative to it. With 500 spent
            // and 60 drawn, Earned becomes 560, which leaves him exactly 60 whatever he had
            // before.
            quantity.Earned = quantity.Spent + AMOUNTS[StaticRandom::Next(6)];
        }
        Keep();
    }
    void AnswerOne() {
        if (m_open.empty()) return;
        const auto place = m_open.begin() + StaticRandom::Next(int(m_open.size()));
        // The answer is copied and taken out of the list before it runs. It may send another call,
        // which adds to m_open and would make the iterator invalid, and it must not be delivered
        // twice.
        const auto answer = *place;
        m_open.erase(place);
        answer();
    }
    void SayYesToOne() {
        if (dialogs.questions.empty()) return;
        const auto place = dialogs.questions.begin() + StaticRandom::Next(int(dialogs.questions.size()));
        const Dialogs::Question question = *place;
        // As with the answers, the question goes first and its yes runs afterwards, since that may
        // ask the next question. A question without a yes is just removed.
        dialogs.questions.erase(place);
        if (question.yes) question.yes();
    }

    // The name is only for the message of a failed test. It points to a literal, so buttons can be
    // copied freely, and press takes nothing because whatever it needs is drawn when it is
    // pressed.
    struct Button {
        const char* name;
        std::function<void()> press;
    };
    std::vector<Button> GetButtons();
    void AddShops(std::vector<Button>& buttons);
    void AddBelongings(std::vector<Button>& buttons);
    void AddRewards(std::vector<Button>& buttons);
    void AddBattles(std::vector<Button>& buttons);

    // How much he has of everything, by name.
    std::map<std::string, double> TakeStock() {
        // The names contain ids, so a thing is compared with itself after the sign-in even if the
        // lists come back in another order. Each number is built so that a smaller one means a
        // loss.
        std::map<std::string, double> stock;
        for (const int32_t type : model().currencyProperty.types())
            stock[fmt::format("currency {}", type)] = model().currencyProperty.Find(type)->Possessed();
        for (const auto& land : model().stageGroups)
            for (const auto& [currency, generator] : land->currencyGeneratorModels)
                stock[fmt::format("gathered in {}", generator.id)] = generator.storedCount;
        // One number holds both values, and a star weighs more than a level: level 30 with 2 stars
        // gives 2030. Pets and gear are counted the same way.
        for (const auto& hero : model().OwnedHeros)
            stock[fmt::format("hero {}", hero->configId)] = hero->level + 1000 * hero->stars();
        for (const auto& [id, pet] : model().PetModels)
            stock[fmt::format("pet {}", id)] = pet->PetLevel() + 1000 * pet->PetStar();
        for (const auto& gear : model().OwnedGears)
            stock["gear " + gear->InstanceID] = gear->GearLevel + 1000 * gear->GearStarLevel;
        // Worn and unworn runes share one kind of name, so a rune that is found in the other list
        // is still the same rune.
        for (const auto* runes : {&model().otherRuneModels, &model().equipingRuneModels})
            for (const auto& rune : *runes) stock["rune " + rune->id] = rune->level;
        AddWhatIsUsedUp(stock);
        return stock;
    }
    // Whoever finds less of this could have it a second time.
    void AddWhatIsUsedUp(std::map<std::string, double>& stock) {
        const UserModel& user = model();
        stock["stamina bought"] = player<Stamina>().GetPrice();
        stock["action points bought"] = user.apPurchaseCount;
        stock["journeys drawn anew"] = user.exploreRefreshCount;
        stock["rewards for stars"] = double(user.flagModel.collectedMaprewardsList.size());
        stock["quests of the book"] = double(user.CompleteBookQuests.size());
        stock["levels of the book"] = double(user.ClaimedBookCollections.size());
        stock["fights of the tournament"] = user.tournamentModel->AttackTimes();
        // Both counters go into one number, so 3 challenges now and 7 in the history give 703.
        for (const auto& [id, stage] : user.darkRushModels)
            stock[fmt::format("dark rush {}", id)] =
                stage->currentChallengeTime + 100 * stage->historyRecoard;
        for (const auto& machine : user.FruitMachineModels)
            stock[fmt::format("draws from {}", machine->machineId)] = machine->purchaseTime;
        for (const auto& stage : user.passedStages)
            stock[fmt::format("battles on {}", stage->stageId)] = -stage->sweepCount;
        for (const auto& gift : user.newbeeRewards)
            stock[fmt::format("gift {}", gift->id)] = gift->isCollected;
        for (const auto& [level, claimed] : user.passModel->Rewards)
            stock[fmt::format("gifts of level {}", level)] = claimed;
        for (const auto& habit : user.dailyHealthQuestList)
            for (const HealthReward& reward : habit->today.rewards)
                stock[fmt::format("habit {}, {}, {}", habit->configId, reward.tiresIndex,
                                  int(reward.rewardType))] = reward.collectCompelte;
        for (const auto& [condition, quests] : user.QuestDictionary)
            for (const auto& [id, quest] : quests)
                if (quest->GetKind() != QuestKind::NORMAL_QUEST && !quest->isBeingClaimed)
                    stock[fmt::format("quest {}", id)] = int(quest->State());
        // An offer is known by its place and type. If a sold one came back as an offer of another
        // type, its old name would be missing and count as 0 instead of 1, so shops that refill at
        // the sign-in are noticed too.
        for (const auto* offers :
             {&user.StoreGearItems, &user.StoreGloryItems, &user.StoreExploreItems, &user.StoreGachaItems})
            for (size_t place = 0; place < offers->size(); ++place)
                stock[fmt::format("offer {} of {}", place, (*offers)[place]->type)] =
                    (*offers)[place]->soldout;
    }
    // The phone dies, and he goes on with his file, or on another one with his backup. What comes back with
    // time is there again a moment after the start.
    void ExpectToFindAllAgain(bool hasBackup) {
        // Changes to heroes and gear that are still held in a cache are saved before the stock is
        // taken, so that they are part of what has to be found again.
        player<HeroController>().SaveCacheHeroContents();
        player<GearUpgrades>().SaveCacheGearContents();
        const auto before = TakeStock();
        // The backup is made from the models of the player who is about to leave, because the
        // arguments are worked out before SignInWith runs. The other way gets nothing handed over
        // and relies on what was saved.
        hasBackup ? SignInWith(ToProtoGameData(model()), AppClock::UtcNow()) : SignIn();
        Play(1);
        const auto after = TakeStock();
        for (const auto& [name, amount] : before) {
            const auto found = after.find(name);
            // A missing name counts as 0. The margin allows for rounding: of 2,000 at least
            // 1,997.99 must be found. It uses the absolute amount because some entries are
            // negative, and -3 may become -3.013 at the lowest. EXPECT goes on after a failure, so
            // one run names everything that was lost.
            EXPECT_GE(found == after.end() ? 0 : found->second, amount - std::abs(amount) * 0.001 - 0.01)
                << name << (hasBackup ? " with his backup" : "");
        }
    }

    // Names the first currency that is more than a thousandth below zero. A rest from rounding
    // such as -0.0004 is no debt.
    std::string FindDebt() {
        for (const int32_t type : model().currencyProperty.types())
            if (model().currencyProperty.Find(type)->Possessed() < -1e-3)
                return fmt::format("currency {} has {}", type,
                                   double(model().currencyProperty.Find(type)->Possessed()));
        return "";
    }

  private:
    // One answer serves all calls. It is made before the constructor's body runs, filled once by
    // WriteAnswer and shared with each callback, so a change to it would show in answers that are
    // still open.
    std::shared_ptr<marchlit::protobuf::APIResponseData> m_answer =
        std::make_shared<marchlit::protobuf::APIResponseData>();
    // Signing in does not empty this list. Answers to calls of the previous player therefore still
    // arrive in the next round, where they must not give or take anything.
    std::vector<std::function<void()>> m_open;  // answers that are still on their way
};

void AnyOrderTest::AddShops(std::vector<Button>& buttons) {
    // The buttons keep a copy of this function, since it is gone when AddShops returns. The shop
    // is drawn at each press and not once when the button is made.
    const auto drawShop = [] {
        return Draw(std::vector{Shop::Hero, Shop::Gear, Shop::Glory, Shop::Explore, Shop::Gacha});
    };
    buttons.push_back({"an offer", [drawShop] {
                           const auto& offers = player<ItemStoreController>().GetOffers(drawShop());
                           // A shop may have no offers, and Draw needs at least one.
                           if (!offers.empty())
                               player<StorePurchases>().PurchaseStoreItem(StoreItemModel(*Draw(offers)));
                       }});
    buttons.push_back({"a box of glory", [] {
                           const auto& offers = player<ItemStoreController>().GetOffers(Shop::Glory);
                           player<StorePurchases>().PurchaseGloryBox(StoreItemModel(*Draw(offers)));
                       }});
    buttons.push_back({"some of an offer", [] {
                           const auto& offers = player<ItemStoreController>().GetOffers(Shop::Gacha);
                           player<StorePurchases>().PurchaseGachaItem(StoreItemModel(*Draw(offers)),
                                                                      StaticRandom::Next(1, 5));
                       }});
    buttons.push_back({"new offers", [drawShop] { player<ItemStoreController>().Refresh(drawShop()); }});
    buttons.push_back(
        {"a chest of skins",
         [] { player<SkinChests>().OpenSkinChest(Draw(player<ItemStoreController>().GetSkinChests())); }});
    buttons.push_back({"a gacha", [] {
                           player<LotteryController>().CollectGachaRewards(StaticRandom::Next(1, 3),
                                                                           StaticRandom::Next(2) ? 10 : 1);
                       }});
    buttons.push_back(
        {"a fruit machine", [] { player<FruitMachineController>().Draw(StaticRandom::Next(1, 4)); }});
    buttons.push_back(
        {"its award", [] { player<FruitMachineController>().CollecGuanteeAward(StaticRandom::Next(1, 4)); }});
    buttons.push_back({"its basket", [] { player<FruitMachineController>().CollectBagItems(); }});
    buttons.push_back({"stamina", [] { player<Stamina>().BuyStamina(); }});
    buttons.push_back({"more stamina", [] { player<Stamina>().UpgradeStaminaLimit(); }});
    buttons.push_back({"action points", [] { player<ActionPoints>().Buy([] {}); }});
    buttons.push_back({"larger stores", [] { player<LandCoins>().ExtendStorage(CurrencyType::COIN); }});
    buttons.push_back({"a larger gear bag", [] { player<GearBagExtension>().AskToExtend(); }});
    buttons.push_back({"a larger rune bag", [] { player<RuneUpgrades>().ExtendPackage(); }});
    buttons.push_back({"a rune", [] {
                           player<RuneUpgrades>().PurchaseRune(DrawId<PBGlyphShopConfig>(
                               [](const auto& row) { return row.glyphshoporderid(); }));
                       }});
    buttons.push_back(
        {"levels of the pass", [] { player<PassController>().BuyLevels(StaticRandom::Next(1, 71), {}); }});
    buttons.push_back({"a pet's place", [] {
                           player<PetController>().PurchasePetSlot(StaticRandom::Next(6), BattleType::PVE);
                       }});
}

void AnyOrderTest::AddBelongings(std::vector<Button>& buttons) {
    const auto findPiece = [this]() -> GearController::Piece {
        const GearController::Piece worn = DrawHero().Gears[StaticRandom::Next(1, 7)];
        // A piece that the drawn hero wears comes first. If that place is empty, one of the owned
        // pieces is drawn, and if there are none either, the result is null, so the buttons have
        // to test it.
        return worn || model().OwnedGears.empty() ? worn : Draw(model().OwnedGears);
    };
    // Chooses between unworn and worn runes with even odds. The result is null when the chosen
    // list is empty, even if the other one has runes.
    const auto findRune = [this]() -> RuneController::Rune {
        const auto& runes = StaticRandom::Next(2) ? model().otherRuneModels : model().equipingRuneModels;
        return runes.empty() ? nullptr : Draw(runes);
    };
    buttons.push_back({"a hero's level", [this] {
                           player<HeroController>().UpgradeHeroLevel(DrawHero(), StaticRandom::Next(2));
                       }});
    buttons.push_back({"a hero's star", [this] { player<HeroStars>().UpdateHeroStars(DrawHero().id); }});
    buttons.push_back({"a hero's class", [this] {
                           const HeroModel& hero = DrawHero();
                           // The class comes from the whole table, whether or not it suits the
                           // hero, so refusals are tried as well.
                           const int32_t classId =
                               DrawId<PBClassConfig>([](const auto& row) { return row.classid(); });
                           player<HeroStars>().TransferHeroClass(
                               hero.id, classId, HeroStars::HeroTransferActionType(StaticRandom::Next(3)));
                       }});
    buttons.push_back({"a skill", [this] {
                           player<HeroSkills>().UpdateSkill(DrawHero().id, StaticRandom::Next(4),
                                                            StaticRandom::Next(2));
                       }});
    buttons.push_back({"better gear", [this] { player<GearController>().AutoSetupGears(DrawHero()); }});
    buttons.push_back(
        {"no gear", [this] { player<GearController>().TakeoffGear(StaticRandom::Next(1, 7), DrawHero()); }});
    buttons.push_back({"a sharper piece", [findPiece] {
                           if (const auto piece = findPiece())
                               player<GearUpgrades>().UpdateGearLevel(piece, StaticRandom::Next(2));
                       }});
    buttons.push_back({"a piece's star", [findPiece] {
                           if (const auto piece = findPiece())
                               player<GearUpgrades>().UpdateGearStarLevel(*piece);
                       }});
    buttons.push_back({"a piece less", [this] {
                           if (!model().OwnedGears.empty())
                               player<GearSales>().SellGear(Draw(model().OwnedGears)->InstanceID);
                       }});
    buttons.push_back({"a mine", [] { player<RuneMining>().MineRune(StaticRandom::Next(1, 5), true); }});
    buttons.push_back({"the richest mine", [] { player<RuneMining>().ActiveGoldMiningPlace(false, 4); }});
    buttons.push_back({"a worn rune", [this, findRune] {
                           const auto rune = findRune();
                           const HeroModel& hero = DrawHero();
                           // A worn rune is taken off the hero whose id it carries, not off the
                           // hero drawn above. An unworn one goes to the drawn hero, into a drawn
                           // place.
                           if (rune && rune->belongHero)
                               player<RuneController>().TakeOffRune(*rune, rune->belongHeroId);
                           else if (rune)
                               player<RuneController>().EquipRune(*rune, hero.id, StaticRandom::Next(1, 7));
                       }});
    buttons.push_back({"melted runes", [this, findRune] {
                           RuneUpgrades::Uuids material;
                           // About a quarter of the unworn runes become material. Only their ids
                           // are collected, since melting may change the list that this loop
                           // reads. The rune to be improved is drawn separately, so it can be
                           // among its own material.
                           for (const auto& rune : model().otherRuneModels)
                               if (StaticRandom::Next(4) == 0) material.push_back(rune->id);
                           if (const auto rune = findRune())
                               player<RuneUpgrades>().SynthesisRuneModel(rune->id, material);
                       }});
    buttons.push_back({"a pet's level", [this] { player<PetUpgrades>().UpgradePetLevel(*DrawPet()); }});
    buttons.push_back({"a pet's star", [this] { player<PetUpgrades>().UpgradePetStarLevel(*DrawPet()); }});
    buttons.push_back({"a pet's gifts", [this] { player<PetUpgrades>().RefreshVariation(*DrawPet()); }});
    buttons.push_back({"a talent", [this] {
                           // The first tier that offers any talents gets the press, and later ones
                           // are reached only when those before offer none. The return also ends
                           // the loop before the groups are read again after the upgrade.
                           for (const auto& [tier, group] : model().currentTechGroup)
                               if (const auto talents = group->GetTeches(model()); !talents.empty())
                                   return player<Talents>().UpgradeTechModel(Draw(talents)->id);
                       }});
}

void AnyOrderTest::AddRewards(std::vector<Button>& buttons) {
    buttons.push_back(
        {"a quest", [this] {
             std::vector<int32_t> quests;
             // Quests in any state are gathered, so unfinished and already claimed ones get
             // pressed too. The press is sent as the message of a click and so takes the way
             // through its listeners, not a direct call.
             for (const auto& [condition, held] : model().QuestDictionary)
                 for (const auto& [id, quest] : held) quests.push_back(id);
             if (!quests.empty())
                 MessageCenter::SendMessage(
                     TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", Draw(quests)));
         }});
    buttons.push_back({"gifts of the pass", [] { player<PassController>().ReceivePassRewards(); }});
    buttons.push_back({"a newcomer's gift", [] {
                           player<NewcomerRewards>().Collect(Draw(player<NewcomerRewards>().GetGifts()));
                       }});
    buttons.push_back({"a quest of the book", [] {
                           player<BookQuests>().ClaimQuest(
                               DrawId<PBBookQuestConfig>([](const auto& row) { return row.bookquestid(); }));
                       }});
    buttons.push_back({"a level of the book", [] {
                           player<BookQuests>().ClaimCollection(DrawId<PBCollectionConfig>(
                               [](const auto& row) { return row.collectionid(); }));
                       }});
    buttons.push_back({"stars", [] {
                           player<StarRewards>().ClaimStarReward(DrawId<PBStageStarAwardConfig>(
                               [](const auto& row) { return row.stagestarawardid(); }));
                       }});
    buttons.push_back({"a habit", [this] {
                           const auto habit = Draw(model().dailyHealthQuestList);
                           // The number of tries is read at the press and passed on unchanged, so
                           // the award is asked for with the count the habit has at that moment.
                           const int32_t tries = habit->today.historyTires;
                           StaticRandom::Next(2)
                               ? player<DailyHealthController>().CollectNormalAward(*habit, tries)
                               : player<DailyHealthController>().CollectGemAward(*habit, tries);
                       }});
    buttons.push_back(
        {"missed habits", [] { player<DailyHealthController>().RecoverAllDailyHealthRecordModel(); }});
    buttons.push_back({"a land", [] {
                           const auto lands = player<LandCoins>().GetProducingLands();
                           if (!lands.empty()) player<LandCoins>().CollectGroup(Draw(lands), false);
                       }});
    buttons.push_back({"all lands", [] { player<LandCoins>().CollectAllGroups(); }});
    buttons.push_back({"sweeps", [this] {
                           player<StageBattles>().SweepStage(Draw(model().passedStages)->stageId,
                                                             StaticRandom::Next(2), {});
                       }});
    buttons.push_back({"another area", [] { player<ExploreController>().UnlockExploreArea(); }});
    buttons.push_back(
        {"other journeys", [] { player<ExploreController>().RefreshExploreTaskManual([] {}); }});
    buttons.push_back({"a journey", [this] {
                           if (model().ExploreTaskModels.empty()) return;
                           const auto task = Draw(model().ExploreTaskModels);
                           ExploreTeams& teams = player<ExploreTeams>();
                           // A waiting journey gets the team that the game itself would choose.
                           // One that is under way is recalled in about one of three presses and
                           // otherwise claimed, without asking here whether it is over.
                           if (task->IsWaiting())
                               teams.SendTeam(task->exploreId, teams.AutoSelectExploreTeam(*task));
                           else if (StaticRandom::Next(3) == 0)
                               player<ExploreController>().RecallExploreTeam(task->exploreId);
                           else
                               player<ExploreController>().ClaimExploreRewards(task->exploreId,
                                                                               [](const auto&) {});
                       }});
    buttons.push_back({"steps", [] {
                           // Collects between 0 and 2,999 steps.
                           player<StepDays>().CollectStep(StaticRandom::Next(3'000));
                           player<StepController>().ShowStepAlert(DateTime::Now());
                           player<StepController>().LetOfferAgain();
                       }});
}

void AnyOrderTest::AddBattles(std::vector<Button>& buttons) {
    buttons.push_back(
        {"a stage", [this] { player<StageBattles>().StartStage(Draw(model().passedStages)->stageId); }});
    buttons.push_back({"the dark rush", [] {
                           // The stage is asked for once, so that attack and raid mean the same
                           // one.
                           const int32_t stage = player<DarkRushController>().GetOpenStageID();
                           StaticRandom::Next(2) ? player<DarkRushController>().Attack(stage)
                                                 : player<DarkRushController>().Raid(stage);
                       }});
    buttons.push_back({"today's dark rush", [] { player<DarkRushController>().Request_EventUpdate(); }});
    buttons.push_back({"the tournament", [this] {
                           // The rival is built anew from the prepared answer and given for both
                           // arguments, so the fight and the result that the server sends back
                           // speak of the same opponent.
                           const TournamentPlayerModel rival(m_answer->tournamentsubmitresult().opponent());
                           player<TournamentActions>().Attack(rival, rival);
                       }});
    buttons.push_back({"another rival", [] { player<TournamentActions>().RefreshOpponent(); }});
    // Sets the counters directly, up to 19 fights and 39 refreshes, so that presses meet limits
    // and prices that would otherwise take many days. They may also go down, which is no loss,
    // because stock is taken only around a sign-in.
    buttons.push_back({"used up fights", [this] {
                           model().tournamentModel->SetAttackTimes(StaticRandom::Next(20));
                           model().tournamentModel->SetRefreshTimes(StaticRandom::Next(40));
                           Keep();
                       }});
}

// The list can be built once and used across sign-ins, because no button holds on to a hero, an
// offer or a controller. They look up the player and his models when they are pressed.
std::vector<AnyOrderTest::Button> AnyOrderTest::GetButtons() {
    std::vector<Button> buttons;
    AddBattles(buttons);
    AddShops(buttons);
    AddBelongings(buttons);
    AddRewards(buttons);
    // Answers and yeses are 50 of the 109 buttons, so each kind gets about 92 of 400 presses. With
    // one button each, calls and questions would pile up far faster than they are settled.
    for (int i = 0; i < 25; ++i) {
        buttons.push_back({"an answer", [this] { AnswerOne(); }});
        buttons.push_back({"a yes", [this] { SayYesToOne(); }});
    }
    buttons.push_back({"an hour", [this] { Play(StaticRandom::Next(1, 7'200)); }});
    buttons.push_back({"another day", [this] { Play(86'400); }});
    buttons.push_back({"another wallet", [this] { ChangeWallet(); }});
    return buttons;
}

// ANY_ORDER=2500 presses a million buttons.
TEST_F(AnyOrderTest, HeNeverOwesAnythingAndNothingGetsLost) {
    constexpr int PRESSES = 400;
    const char* wanted = getenv("ANY_ORDER");
    const std::vector<Button> buttons = GetButtons();
    std::vector<std::string> last;
    // Without ANY_ORDER there are five rounds, which makes 2,000 presses. A value that is not a
    // number is read as 0, and then no round is played.
    for (int round = 0; round < (wanted ? atoi(wanted) : 5); ++round) {
        ChangeWallet();
        for (int press = 0; press < PRESSES; ++press) {
            // Draw returns a copy, and the const reference keeps it alive until the end of this
            // pass.
            const Button& button = Draw(buttons);
            last.push_back(button.name);
            // Only the latest twelve names are kept, oldest first, so in a failure message the
            // last name is the button that made the debt.
            if (last.size() > 12) last.erase(last.begin());
            // The scope lasts until the end of the pass, so it spans the press, the battle that
            // may follow from it and the look for debts.
            const SaveScope scope(PLAYER);
            button.press();
            FightOn();
            const std::string debt = FindDebt();
            ASSERT_EQ(debt, "") << fmt::format("{}", fmt::join(last, ", "));
        }
        // Even rounds go on with the file and odd ones with the backup, so the usual five rounds
        // try the file three times and the backup twice.
        ExpectToFindAllAgain(round % 2 == 1);  // and answers that come from now on are for nobody
    }
    Keep();  // breaks and the like, which the last moment has changed
}

}  // namespace
}  // namespace game
