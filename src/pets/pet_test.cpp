#include "pets/pet_test.h"

namespace game {

static constexpr int32_t IDS[] = {101, 201, 301, 401};

std::map<int32_t, PetTest::TestPetModel> PetTest::GetTestPets() {
    std::map<int32_t, TestPetModel> pets;
    for (int32_t i = 1; const int32_t id : IDS) {
        pets[id] = {.ConfigId = id, .PetLevel = i, .PetStar = i, .PetClass = i};
        ++i;
    }
    return pets;
}

std::map<int32_t, PetTest::TestFragmentModel> PetTest::GetTestFrags() {
    std::map<int32_t, TestFragmentModel> fragments;
    for (int32_t i = 1; const int32_t id : IDS) {
        fragments[id] = {.PetId = id, .ConfigId = id, .FragmentCount = 10 * i, .PetClass = i};
        ++i;
    }
    return fragments;
}

}  // namespace game
