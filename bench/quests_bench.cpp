// Quests hear everything that the player does, and nearly every rule asks the collection book for privileges:
// both must cost next to nothing.
#include <benchmark/benchmark.h>

#include "app/message_center.h"
#include "bench/signed_in_player.h"
#include "book/book_badges.h"
#include "book/book_controller.h"
#include "heroes/hero_controller.h"
#include "pets/pet_model.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_model.h"
#include "storage/rows/quest_rows.h"
#include "storage/save_scope.h"

namespace {

using namespace game;

// He has all quests that there are, some 150. Three of them count coins just now.
struct Player : SignedInPlayer {
    Player() {
        auto& held = AppState::CurrentUserContext()->model().QuestDictionary;
        for (const auto& row : GetAllConfigs<Torvane::Game::PBQuestConfig>())
            held[row.questconditiontype()][row.questid()] = std::make_shared<QuestModel>(row.questid());
    }
};

// The limit: 20 microseconds, with the rows of the quests that it moves.
void SpendACoin(benchmark::State& state) {
    const Player player;
    const SaveScope action("player");
    for (auto _ : state)
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_CurrencyChanged)
                                       .Add("int", int32_t(CurrencyType::COIN))
                                       .Add("spent", CustomDouble(1)));
    const auto* quests =
        AppState::CurrentUserContext()->model().QuestDictionary.Find(QuestCondition::SPEND_COIN);
    const auto rows = DBController::QueryAll<DBQuestModel>("player");
    if (!quests || !rows || rows->size() < 3) state.SkipWithError("nothing was counted");
}
BENCHMARK(SpendACoin)->Unit(benchmark::kMicrosecond)->Iterations(250);

// The limit: 1 microsecond, on a level with all privileges.
void FindAPrivilege(benchmark::State& state) {
    const Player someone;
    player<Wallet>().EarnCurrency(CurrencyType::HERO_COLLECT_POINT, 1e6, true);
    for (auto _ : state)
        benchmark::DoNotOptimize(player<BookController>().FindPrivilege(PrivilegeType::HERO_LEVEL));
    if (player<BookController>().GetSumOfPrivileges(PrivilegeType::HERO_LEVEL) == 0)
        state.SkipWithError("there are no privileges");
}
BENCHMARK(FindAPrivilege)->Unit(benchmark::kNanosecond);

// The limit: 5 milliseconds, at the login of somebody who has everything.
void FindAllBookBadges(benchmark::State& state) {
    const Player someone;
    for (const auto& hero : GetAllConfigs<Torvane::Game::PBHeroConfig>())
        player<HeroController>().ObtainHeroModel(hero.heroid());
    for (const auto& pet : GetAllConfigs<Torvane::Game::PBPetConfig>())
        AppState::CurrentUserContext()->model().PetModels[pet.petid()] =
            std::make_shared<PetModel>(pet.petid());
    for (auto _ : state) BookBadges(*AppState::CurrentUserContext()).Init();
    if (!player<BookBadges>().CanClaimBookRewards()) state.SkipWithError("nothing can be claimed");
}
BENCHMARK(FindAllBookBadges)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
