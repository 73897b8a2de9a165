/*
 * Sets up a battle from two configured sides, 1 for the player and 2 for the enemy, and ends it
 * when either has fallen. The constructor finds the sides and makes the pets, which the two
 * formation handlers then use for both sides. A side is a set of columns joined by key: the unit
 * with key 2 takes its level, place and skins from key 2 of the other columns. No later wave or
 * team follows.
 */
#include "battle/modes/splash_battle_model.h"

#include "app/guid.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/team/user_actor_model.h"
#include "heroes/hero_model.h"
#include "pets/pet_controller.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

SplashBattleModel::SplashBattleModel(int32_t stageID)
    : BattleModel(BattleType::Splash, FindStageConfig(stageID)),
      m_userBattleConfig(FindSide(1)),
      m_enemyBattleConfig(FindSide(2)) {
    isAuto = true;
    Ids pets;
    for (const auto& entry : Column(m_userBattleConfig.petids())) pets.push_back(entry.value());
    m_petModels = PetController::MakePets(pets);
    m_petBandIds = pets;
}

// The result is kept as a reference, so it must outlive the battle. The default instance does, and
// its empty columns give a side without fighters or pets when the row is missing.
const PBSpecialBattleConfig& SplashBattleModel::FindSide(int32_t combatTeamID) {
    const auto* side = GetConfig<PBSpecialBattleConfig>(combatTeamID);
    return side ? *side : PBSpecialBattleConfig::default_instance();
}

void SplashBattleModel::InitUserFormationHandle() {
    ClearSide(ActorGroup::User);
    const PBSpecialBattleConfig& side = m_userBattleConfig;
    const Column levels(side.combatunitlevels());
    const Column positions(side.combatunitpositions());
    for (const auto& entry : Column(side.combatunitids())) {
        const int32_t unit = entry.key();
        const auto* config = GetConfig<PBHeroConfig>(entry.value());
        // An unknown hero is left out; the others keep their places, since these come from the key
        // and not from a running count.
        if (!config) continue;
        const auto hero = std::make_shared<HeroModel>(NewGuid(), *config);
        hero->WearSkin(HeroClothesPartsOrder::Body, Column(side.bodyskinpartids()).Get(unit));
        hero->WearSkin(HeroClothesPartsOrder::WEAPON, Column(side.weaponskinpartids()).Get(unit));
        hero->WearSkin(HeroClothesPartsOrder::OFF_HAND, Column(side.offhandskinpartids()).Get(unit));
        hero->WearSkin(HeroClothesPartsOrder::HELMET, Column(side.hatskinpartids()).Get(unit));
        hero->Test_SetLevel(levels.Get(unit));
        UserActorModel::Add(*this, hero, positions.Get(unit), ActorGroup::User,
                            PetController::GetPetAttributeToHero(*hero, positions.Get(unit), m_petModels,
                                                                 m_petBandIds, ActorGroup::User));
    }
}

void SplashBattleModel::InitEnemyFormationHandle() {
    ClearSide(ActorGroup::Enemy);
    const Column levels(m_enemyBattleConfig.combatunitlevels());
    const Column positions(m_enemyBattleConfig.combatunitpositions());
    for (const auto& entry : Column(m_enemyBattleConfig.combatunitids()))
        EnterMonster(entry.value(), levels.Get(entry.key()), positions.Get(entry.key()), m_petModels,
                     m_petBandIds);
}

void SplashBattleModel::UserFormationAllDieHandle() {
    isFinish = true;
    Send(std::make_unique<BattleFinishCommand>(type));
}

}  // namespace game
