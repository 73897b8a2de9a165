#pragma once
#include <cstdint>
#include <map>

namespace game {

// Made-up pets and fragments for whoever tries something out without a player.
class PetTest {
  public:
    struct TestPetModel {
        int32_t ConfigId = 0, PetLevel = 0, PetStar = 0, PetClass = 0;
    };
    struct TestFragmentModel {
        int32_t PetId = 0, ConfigId = 0, FragmentCount = 0, PetStar = 1, PetClass = 0;
    };

    static std::map<int32_t, TestPetModel> GetTestPets();
    static std::map<int32_t, TestFragmentModel> GetTestFrags();
};

}  // namespace game
