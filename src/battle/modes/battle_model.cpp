/*
 * Holds what the battle modes share: the dice and stage of a battle, the battle that is current,
 * and the ways to fill a side. Entering a team or a monster package clears that side first and
 * then adds its fighters one by one, each with the effects of the pets.
 */
#include "battle/modes/battle_model.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/app_state.h"
#include "app/static_random.h"
#include "battle/team/actor_factory.h"
#include "battle/team/teams.h"
#include "battle/team/user_actor_model.h"
#include "engine/base/dice.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "heroes/hero_model.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_controller.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

std::shared_ptr<BattleModel> BattleModel::s_current;

namespace {

// Lets go of the current battle with the rest of the session's state, so that the next session
// doesn't find it.
const engine::StaticState s_battle(engine::StaticState::OfSession, [] { BattleModel::SetCurrent(nullptr); });

}  // namespace

// The cast through uint32_t keeps a negative number from filling the upper half of the seed: -1
// becomes 4294967295.
BattleModel::BattleModel(BattleType type, std::shared_ptr<const StageConfig> stageConfig)
    : BattleModel(type, std::move(stageConfig),
                  std::make_shared<engine::RandomDice>(uint64_t(uint32_t(StaticRandom::Next())))) {}

// BattleField is built from *dice before the members, so the pointer is moved into m_dice only
// afterwards. A null stage is replaced by an empty one, which lets StageID read it without a
// check.
BattleModel::BattleModel(BattleType type, std::shared_ptr<const StageConfig> stageConfig,
                         std::shared_ptr<engine::Dice> dice)
    : BattleField(ActorFactory::ReadBattleTables(), *dice),
      type(type),
      stageConfig(stageConfig ? std::move(stageConfig) : std::make_shared<const StageConfig>()),
      m_dice(std::move(dice)) {}

BattleModel::~BattleModel() = default;

std::shared_ptr<const PBStageConfig> BattleModel::FindStageConfig(int32_t stageID) {
    // Shares no ownership: with an empty owner the row isn't deleted along with the last pointer.
    // If the row is null, the constructor puts an empty stage in its place.
    return {std::shared_ptr<void>(), GetConfig<PBStageConfig>(stageID)};
}

int32_t BattleModel::StageID() const { return stageConfig->stageid(); }

void BattleModel::ChangeSpeedValue(SpeedFlag changeValue) {
    speedValue = changeValue;
    UserContext* user = AppState::CurrentUserContext();
    if (!user) return;
    user->model().flagModel.speedValue = changeValue;
    STORED_FLAGS.save(user->model());
}

void BattleModel::EnterTeam(
    const Formation<std::string>& team,
    const std::function<PetAttriteModelManager(const HeroModel& hero, int32_t position)>& petsFor) {
    ClearSide(ActorGroup::User);
    const auto heroes = player<Teams>().GetHeroes(team);
    // Slots count from 0 and positions from 1, so the hero in slot 0 stands at position 1.
    for (int slot = 0; slot < heroes.Capacity(); ++slot)
        if (const auto& hero = heroes[slot])
            UserActorModel::Add(*this, hero, slot + 1, ActorGroup::User, petsFor(*hero, slot + 1));
}

void BattleModel::EnterMonsters(int32_t monsterPackageID, const Pets& pets, const Ids& bandPets) {
    ClearSide(ActorGroup::Enemy);
    const auto* package = GetConfig<PBMonsterPackageConfig>(monsterPackageID);
    if (!package) {
        engine::LogError(fmt::format("There is no monster package {}", monsterPackageID));
        return;
    }
    const Column levels(package->monsterlevel());
    const Column positions(package->monsterposition());
    for (const auto& entry : Column(package->monsterids())) {
        // The columns are matched by key, and a monster without a level of its own enters at level
        // 1.
        const int32_t level = levels.Has(entry.key()) ? levels.Get(entry.key()) : 1;
        EnterMonster(entry.value(), level, positions.Get(entry.key()), pets, bandPets);
    }
}

void BattleModel::EnterMonster(int32_t monsterID, int32_t level, int32_t position, const Pets& pets,
                               const Ids& bandPets) {
    std::optional<ActorData> monster = ActorFactory::MakeMonster(monsterID, level);
    // A monster that can't be made is left out, and the rest of the package still enters.
    if (!monster) return;
    const PetAttriteModelManager effects = PetController::GetPetAttributeToMonster(pets, bandPets);
    monster->position = position;
    monster->attributes.Add(effects.baseNumberAttrite);
    ActorFactory::AddInitialBuffs(*monster, effects.beforeBattleBuff);
    AddActor(std::move(*monster));
}

void BattleModel::Send(std::unique_ptr<const IBaseCommand> command) {
    Commands().PackCommand(std::move(command));
    Commands().SendCurrentPackMessage();
}

}  // namespace game
