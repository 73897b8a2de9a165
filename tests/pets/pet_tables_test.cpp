// What the rules of pets rely on in the game's own tables.
#include <set>

#include "proto/pets_config.pb.h"
#include "proto/player_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

class PetTablesTest : public PackedContent {};

TEST_F(PetTablesTest, EveryPetCanGrowAndHasItsTexts) {
    std::set<int32_t> preferences;
    for (const auto& pet : GetAllConfigs<PBPetConfig>()) {
        const std::string id = std::to_string(pet.petid());
        preferences.insert(pet.affecttargettype());
        EXPECT_EQ(pet.petupstarexpendcurrencynum_size(), 5) << id;
        EXPECT_EQ(pet.petupstarbasesuccessrate_size(), 5) << id;
        EXPECT_EQ(pet.petgiftattributeid_size(), pet.petgiftattributeneedlevel_size()) << id;
        EXPECT_GE(pet.petrandomattributeid_size(), pet.petrandomattributeneedstarlevel_size()) << id;
        EXPECT_LE(pet.petrandomattributeneedstarlevel_size(), 8) << id;
        EXPECT_EQ(pet.petbandattributeid_size(), pet.petbandattributeneedpetindex_size()) << id;
        ExpectText("pet.name." + id);
        ExpectText("pet.effectTarget." + id);
        for (const auto* gifts : {&pet.petgiftattributeid(), &pet.petbandattributeid()})
            for (const IntEntry& gift : *gifts) ExpectText("pet.attribute." + std::to_string(gift.value()));
    }
    EXPECT_EQ(preferences.size(), 5u);
    for (const auto& group : GetAllConfigs<PBPetRandomAttributeConfig>())
        for (const IntEntry& gift : group.petattributeid())
            ExpectText("pet.attribute." + std::to_string(gift.value()));
}

TEST_F(PetTablesTest, TheFirstPetsHatchByThePlayersLevels) {
    std::map<int32_t, double> fragments;
    const auto countHatched = [&] {
        return std::ranges::count_if(fragments, [](const auto& stock) {
            return stock.second >= GetConfig<PBPetConfig>(stock.first)->petbornexpendcurrencynum();
        });
    };
    for (int32_t level = 1; level < 15; ++level) {
        const auto& row = *GetConfig<PBPlayerLevelConfig>(level);
        const Column counts(row.leveluprewardspetnum());
        for (const IntEntry& pet : Column(row.leveluprewardspetid()))
            fragments[pet.value()] += counts.Get(pet.key());
        if (level + 1 == 6) {
            EXPECT_EQ(countHatched(), 1);
        }
    }
    EXPECT_EQ(countHatched(), 2);
}

}  // namespace
}  // namespace game
