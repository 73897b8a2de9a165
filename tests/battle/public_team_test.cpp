#include "battle/team/public_team.h"

#include "account/social_user_model.h"
#include "battle/engine/battle_field.h"
#include "battle/team/actor_factory.h"
#include "battle/team/user_actor_model.h"
#include "battles/fight.h"
#include "battles/tables.h"
#include "engine/base/dice.h"
#include "heroes/hero_model.h"
#include "rehearsal/rival_team.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "proto/heroes_records.pb.h"
#include "proto/pets_records.pb.h"
#include "proto/runes_records.pb.h"
#include "proto/server_records.pb.h"
#include "proto/tournament_records.pb.h"
#include "runes/rune_model.h"
#include "tests/player/player_fixture.h"
#include "tests/random_record.h"

namespace game {
namespace {

using namespace Torvane::Game;

class PublicTeamTest : public PlayerFixture {
  protected:
    PublicTeamTest() { battles::UseTables("content/tables"); }

    static PublicTeam MakeTeam() { return rehearsal::MakeTeam({13, 11, 16, 12}, 60); }
    template <class Record>
    static Record Write(const PublicTeam& team) {
        Record record;
        team.WriteTo(record);
        return record;
    }
    static void ExpectSame(const PublicTeam& team, const PublicTeam& expected) {
        for (int slot = 0; slot < 6; ++slot) {
            const auto &hero = team.heroFormation[slot], &original = expected.heroFormation[slot];
            ASSERT_EQ(hero != nullptr, original != nullptr) << slot;
            if (!hero) continue;
            EXPECT_EQ(hero->Properties, original->Properties) << slot;
            EXPECT_EQ(hero->RuneAttr, original->RuneAttr) << slot;
            EXPECT_GT(hero->RuneAttr.size(), 0u) << slot;
        }
        ASSERT_EQ(team.GetPets().size(), expected.GetPets().size());
        for (int slot = 0; slot < team.petFormations.Capacity(); ++slot)
            if (team.petFormations[slot])
                EXPECT_EQ(team.petFormations[slot]->ConvertToProtoBuffer().SerializeAsString(),
                          expected.petFormations[slot]->ConvertToProtoBuffer().SerializeAsString());
        EXPECT_EQ(team.relationPets, expected.relationPets);
        EXPECT_EQ(team.equipingRuneModels.size(), expected.equipingRuneModels.size());
    }
};

TEST_F(PublicTeamTest, IsAsStrongForOthersAsForItsOwnPlayer) {
    const PublicTeam team = MakeTeam();
    ASSERT_GE(team.GetPets().size(), 3u);
    ExpectSame(PublicTeam(Write<PBServerTournamentDataModel>(team)), team);
    ExpectSame(PublicTeam(Write<PBGuildPublicDataModel>(team)), team);

    PBServerMemberModel member;
    member.set_username("Nora");
    member.set_guilddata(Write<PBGuildPublicDataModel>(team).SerializeAsString());
    const SocialUserModel inGuild(member, SocialUserModel::DataType::Guild);
    ExpectSame(inGuild, team);
    EXPECT_EQ(inGuild.guildID, "none");
    const SocialUserModel follower(member, SocialUserModel::DataType::EmptyData);
    EXPECT_EQ(follower.userName, "Nora");
    EXPECT_EQ(follower.heroFormation.Count(), 0);
}

TEST_F(PublicTeamTest, LeavesOutWhatDoesntFit) {
    const PublicTeam team = MakeTeam();
    const auto complete = Write<PBServerTournamentDataModel>(team);
    const size_t heroes = size_t(team.heroFormation.Count()), pets = team.GetPets().size(),
                 runes = team.equipingRuneModels.size();
    struct Case {
        const char* what;
        std::function<void(PBServerTournamentDataModel&)> change;
        size_t heroes, pets, runes;
    };
    const Case cases[] = {
        {"unknown hero", [](auto& data) { data.mutable_heros(0)->set_heroid(999); }, heroes - 1, pets, runes},
        {"a seventh place", [](auto& data) { data.mutable_heros(0)->set_position("7"); }, heroes - 1, pets,
         runes},
        {"no number", [](auto& data) { data.mutable_heros(0)->set_position("front"); }, heroes - 1, pets,
         runes},
        {"unreadable gear", [](auto& data) { data.mutable_heros(0)->set_hero_gears("gear"); }, heroes - 1,
         pets, runes},
        {"the second place when none is told", [](auto& data) { data.mutable_heros(0)->set_position(""); },
         heroes - 1, pets, runes},
        {"unknown pet",
         [](auto& data) { data.mutable_pet_formations(0)->mutable_pet_model()->set_config_id(999); }, heroes,
         pets - 1, runes},
        {"no place for the pet", [](auto& data) { data.mutable_pet_formations(0)->set_order_id(0); }, heroes,
         pets - 1, runes},
        {"unknown rune", [](auto& data) { data.mutable_equiping_rune_models(0)->set_config_id(999); }, heroes,
         pets, runes - 1},
    };
    for (const Case& each : cases) {
        PBServerTournamentDataModel data = complete;
        each.change(data);
        const PublicTeam read(data);
        EXPECT_EQ(size_t(read.heroFormation.Count()), each.heroes) << each.what;
        EXPECT_EQ(read.GetPets().size(), each.pets) << each.what;
        EXPECT_EQ(read.equipingRuneModels.size(), each.runes) << each.what;
    }
}

// Whatever somebody else's record claims, the battle against him begins and ends.
TEST_F(PublicTeamTest, ChangedAtRandomItStillFights) {
    engine::RandomDice dice(5);
    const auto tables = ActorFactory::ReadBattleTables();
    const PublicTeam team = MakeTeam();
    const auto complete = Write<PBServerTournamentDataModel>(team);
    int fights = 0;
    for (int round = 0; round < 300; ++round) {
        PBServerTournamentDataModel data = complete;
        for (int change = 0; change < 3; ++change) ChangeAtRandom(data, dice);
        const PublicTeam enemy(data);
        if (enemy.heroFormation.Count() == 0 || round % 10 != 0) continue;
        BattleField battle(tables, dice);
        battle.isAuto = true;
        const auto enter = [&](const PublicTeam& own, const PublicTeam& other, ActorGroup group) {
            for (int slot = 0; slot < 6; ++slot) {
                const auto& hero = own.heroFormation[slot];
                if (!hero) continue;
                auto pets = PetController::GetPetAttributeToHero(*hero, slot + 1, own.GetPets(),
                                                                 own.relationPets, ActorGroup::User);
                pets.MergeData(PetController::GetPetAttributeToHero(*hero, slot + 1, other.GetPets(),
                                                                    other.relationPets, ActorGroup::Enemy));
                UserActorModel::Add(battle, hero, slot + 1, group, pets);
            }
        };
        enter(team, enemy, ActorGroup::User);
        enter(enemy, team, ActorGroup::Enemy);
        EXPECT_EQ(battles::Play(battle).fault, "") << "round " << round;
        ++fights;
    }
    EXPECT_GT(fights, 20);
}

}  // namespace
}  // namespace game
