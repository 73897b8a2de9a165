#include "levelmap/stage_battles.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "battle/battle_entry.h"
#include "battle/modes/battle_results.h"
#include "gear/gear_bag_extension.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "player/game_actions.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Torvane::Game::PBStageConfig;

// Heroes who have gone may still stand in a team.
bool HasHero(const UserModel& user, const std::optional<Formation<std::string>>& team) {
    return team &&
           std::ranges::any_of(user.OwnedHeros, [&](const auto& hero) { return team->Contains(hero->id); });
}

}  // namespace

// -------------------------------------------------------------------------------------------------- battles

bool StageBattles::NeedsTwoTeams(const PBStageConfig& stage) {
    return stage.team2monsterround() > 0 && !stage.team2monsterpackageids().empty();
}

StageObstacle StageBattles::CheckStageStart(int32_t stageId) const {
    const auto* row = GetConfig<PBStageConfig>(stageId);
    const UserModel& user = model();
    if (StageProgress::GetDifficultyOf(stageId) > user.unlockedMaxDifficulty)
        return StageObstacle::DifficultyLocked;
    if (!row || !player<StageProgress>().IsMapStageOpen(stageId)) return StageObstacle::StageLocked;
    if (const StageObstacle obstacle = CheckPayment(stageId); obstacle != StageObstacle::None)
        return obstacle;
    if (!HasHero(user, user.heroFormation)) return StageObstacle::NoHero;
    if (NeedsTwoTeams(*row) && !HasHero(user, user.heroFormation2)) return StageObstacle::NoSecondTeam;
    return StageObstacle::None;
}

StageObstacle StageBattles::CheckPayment(int32_t stageId) const {
    const StageModel* passed = player<StageProgress>().GetStageModel(stageId);
    if (passed && passed->sweepCount <= 0) return StageObstacle::NoBattleLeft;
    const auto* row = GetConfig<PBStageConfig>(stageId);
    if (row && !player<Wallet>().AffordSpendCurrency(CurrencyType::STAMINA, row->stageexpendcurrencynum()))
        return StageObstacle::NoStamina;
    return StageObstacle::None;
}

StageObstacle StageBattles::StartStage(int32_t stageId) {
    const StageObstacle obstacle = CheckStageStart(stageId);
    if (obstacle != StageObstacle::None) return obstacle;
    player<GearBagExtension>().AskForGearPackageFullHandle([self = engine::Ref(this), stageId] {
        if (self && self->CheckStageStart(stageId) == StageObstacle::None)
            self->player<BattleEntry>().EnterBattleLevel(stageId);
    });
    return StageObstacle::None;
}

// --------------------------------------------------------------------------------------------------- sweeps

StageObstacle StageBattles::CheckSweep(int32_t stageId) const {
    if (!GetConfig<PBStageConfig>(stageId)) return StageObstacle::StageLocked;
    if (!player<FeatureGates>().IsFunctionOpen_SwapBattle()) return StageObstacle::SweepsLocked;
    if (!player<StageProgress>().IsStagePassed(stageId)) return StageObstacle::NotPassed;
    return CheckPayment(stageId);
}

int32_t StageBattles::CountSweeps(int32_t stageId) const {
    if (CheckSweep(stageId) != StageObstacle::None) return 0;
    const int32_t left = player<StageProgress>().GetStageModel(stageId)->sweepCount;
    const int32_t price = GetConfig<PBStageConfig>(stageId)->stageexpendcurrencynum();
    if (price <= 0) return left;
    const double stamina = player<Wallet>().GetCurrencyCount(CurrencyType::STAMINA);
    return int32_t(std::min(std::floor(stamina / price), double(left)));
}

StageObstacle StageBattles::SweepStage(int32_t stageId, bool all,
                                       std::function<void(const Results&)> callback) {
    const StageObstacle obstacle = CheckSweep(stageId);
    if (obstacle != StageObstacle::None) return obstacle;
    player<GearBagExtension>().AskForGearPackageFullHandle(
        [self = engine::Ref(this), stageId, all, callback = std::move(callback)] {
            if (self) self->AskServerForSweeps(stageId, all, callback);
        });
    return StageObstacle::None;
}

void StageBattles::AskServerForSweeps(int32_t stageId, bool all,
                                      std::function<void(const Results&)> callback) {
    const int32_t times = std::min(CountSweeps(stageId), all ? INT32_MAX : 1);
    if (times < 1) return;
    marchlit::protobuf::BattleLootRequest request;
    request.set_stageid(stageId);
    request.set_loottimes(times);
    player<GameActions>().Send(
        APIManager::Request_BattleLoot, request,
        [self = engine::Ref(this), stageId, times, callback = std::move(callback)](const Response& response) {
            if (!self || !response.isSuccess) return;
            const Results results = self->Sweep(stageId, times);
            if (callback && !results.empty()) callback(results);
        });
}

// By now he may have spent what had paid for them.
StageBattles::Results StageBattles::Sweep(int32_t stageId, int32_t times) {
    Results results;
    const SaveScope scope(player().UserId());
    for (int32_t i = 0; i < times && CheckSweep(stageId) == StageObstacle::None; ++i) {
        const auto record = player<BattleResults>().BattleResultAccounts(stageId, true, BattleType::Swap);
        record->SaveData();
        player<StageProgress>().PayStageBattle(stageId);
        results.push_back(PVEResultViewModel::GenerateViewModel(*record));
        SendStageVictory(results.back());
    }
    return results;
}

}  // namespace game
