// Quests hear everything that the player does, so they must cost next to nothing.
#include <benchmark/benchmark.h>

#include "app/message_center.h"
#include "bench/signed_in_player.h"
#include "player/currency_type.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_model.h"
#include "storage/rows/activity_rows.h"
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

}  // namespace
