/*
 * Sets up test battles from a fixed table of fighters. TestBattleModel puts four copies of one
 * fighter on each side at random places; FullBattleModel takes four different heroes at fixed
 * places against monsters. Both enter heroes through AddFighter, which gives them the level and
 * star drawn in the constructor and a random choice from the fighter's skills.
 */
#include "battle/modes/test_battle_model.h"

#include <algorithm>
#include <map>

#include "app/guid.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/team/actor_factory.h"
#include "battle/team/user_actor_model.h"
#include "engine/base/dice.h"
#include "heroes/hero_model.h"
#include "pets/pet_attrite_model_manager.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

TestBattleModel::TestBattleModel(int32_t stageID) : BattleModel(BattleType::Test, FindStageConfig(stageID)) {
    isAuto = true;
    // Drawn once for the battle, so that the heroes entered by AddFighter are equal in level and
    // star.
    TEST_randomLevel = Dice().Int(1, 30);
    TEST_randomStar = Dice().Int(1, 6);
    maxRound = stageConfig->monsterround();
}

const TestBattleModel::Fighter& TestBattleModel::FindFighter(int32_t number) {
    constexpr int32_t PET_BUFF = 9702410;
    static const std::map<int32_t, Fighter> FIGHTERS = {
        {11, {11, {1110101, 1120101, 1120201, 1130101, 1130201}}},
        {12, {12, {1710101, 1720101, 1720201, 1730101, 1730201}}},
        {13, {13, {1610101, 1620101, 1620201, 1630101, 1630201}}},
        {14, {14, {1210101}, {PET_BUFF}}},
        {114, {14, {9000001, 9000002, 9000003, 9000004, 9000005}, {PET_BUFF}}},
        {15, {15, {1310101, 1320101, 1320201, 1330101, 1330201}}},
        {16, {16}},
    };
    // The key is not the hero's number: 114 is hero 14 with other skills. An unknown key throws
    // std::out_of_range.
    return FIGHTERS.at(number);
}

void TestBattleModel::InitUserFormationHandle() { AddTeam(FindFighter(16), ActorGroup::User); }
void TestBattleModel::InitEnemyFormationHandle() { AddTeam(FindFighter(14), ActorGroup::Enemy); }

void TestBattleModel::AddTeam(const Fighter& fighter, ActorGroup group) {
    constexpr int TEAM = 4;
    ClearSide(group);
    Ids places = {1, 2, 3, 4, 5, 6};
    for (int i = 0; i < TEAM; ++i) {
        // A place that is taken leaves the list, so no two fighters share one. The list has six,
        // therefore TEAM must not be more than that.
        const auto place = places.begin() + Dice().Int(0, int32_t(places.size()));
        AddFighter(fighter, group, *place);
        places.erase(place);
    }
}

void TestBattleModel::AddFighter(const Fighter& fighter, ActorGroup group, int32_t position) {
    const auto* config = GetConfig<PBHeroConfig>(fighter.heroID);
    if (!config) return;
    const auto hero = std::make_shared<HeroModel>(NewGuid(), *config);
    hero->Test_SetLevel(TEST_randomLevel);
    hero->Test_SetStar(TEST_randomStar);
    UserActorModel* actor = UserActorModel::Add(
        *this, hero, position, group, {.beforeBattleBuff = fighter.petBuffs}, UserActorModel::Skills::None);
    if (!actor || fighter.skills.empty()) return;

    Ids offered = fighter.skills;
    // max keeps one skill for a fighter who has a single one to offer. The count is at most the
    // size of the list, so the list doesn't run out during the loop.
    for (int32_t count = std::max(1, Dice().Int(1, int32_t(offered.size()))); count > 0; --count) {
        const auto chosen = offered.begin() + Dice().Int(0, int32_t(offered.size()));
        if (const auto* skill = GetConfig<PBActiveSkillConfig>(*chosen)) {
            // New for each skill, so that front() is the one just made and its buffs don't mix
            // with earlier ones.
            ActorData learned;
            ActorFactory::AddSkill(learned, *skill, {});
            actor->AddSkill(learned.skills.front(), learned.buffs, Dice());
        }
        // Goes even when its row is missing: the pass is used up, and the same entry isn't drawn
        // twice.
        offered.erase(chosen);
    }
}

FullBattleModel::FullBattleModel(int32_t stageID) : TestBattleModel(stageID) {
    userPetId = 3001;
    enemyPetId = 3004;
    petFormationDesc = "4/6";
}

void FullBattleModel::InitUserFormationHandle() {
    ClearSide(ActorGroup::User);
    for (const auto& [hero, position] : {std::pair(13, 1), {12, 3}, {15, 4}, {11, 5}})
        AddFighter(FindFighter(hero), ActorGroup::User, position);
}

void FullBattleModel::InitEnemyFormationHandle() {
    constexpr int32_t LEVEL = 10, PLACES = 6;
    ClearSide(ActorGroup::Enemy);
    // The position serves as the monster's id as well: monster 1 stands in 1, and so on up to
    // monster 6 in 6.
    for (int32_t position = 1; position <= PLACES; ++position)
        EnterMonster(position, LEVEL, position, {}, {});
}

void TestBattleModel::UserFormationAllDieHandle() {
    isFinish = true;
    Send(std::make_unique<BattleFinishCommand>(type));
}

}  // namespace game
