#pragma once
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "tests/player/player_fixture.h"

namespace game {

// A player who can hatch three pets, in tables that are small enough to count in one's head.
class PetFixture : public PlayerFixture {
  protected:
    PetFixture() {
        tables.Write("PBPetAttributeConfig",
                     "PetAttributeID,PetAttributeType,PetAttributeScore,AttributeBaseID,AttributeBaseValue,"
                     "AttributeIncrementValue,SkillVariationID,PetBuffID\n"
                     "7,1,,104,10,1,,\n9,1,,104,5,2,,\n"                                      // base
                     "21,1,,101,30,,,\n22,5,,,,,,970\n"                                       // gifts
                     "31,1,5,101,100,,,\n32,1,7,105,4,,,\n33,2,9,,,,77,\n34,1,,201,0.5,,,\n"  // variations
                     "41,4,,,,,88,\n");                                                       // a band
        tables.Write("PBPetRandomAttributeConfig",
                     "PetRandomAttributeID,PetAttributeID,PetRandomAttributeWeight\n"
                     "301,31|34,10|20\n302,32,10\n303,33,10\n");
        tables.Write("PBPetConfig",
                     "PetID,PetQuality,PetQualityScore,PetStarLevel,PetBornExpendCurrencyNum,"
                     "PetUpStarExpendCurrencyNum,PetUpStarBaseSuccessRate,AffectTargetType,"
                     "AffectTargetParameter,PetBaseAttributeID,PetGiftAttributeNeedLevel,PetGiftAttributeID,"
                     "PetRandomAttributeNeedStarLevel,PetRandomAttributeID,PetRandomAttributeWeight,"
                     "PetBandAttributeNeedPetIndex,PetBandAttributeNeedPetID,PetBandAttributeID,"
                     "PlayerAvatarID\n"
                     "3001,1,100,1,50,10|30,0.5|0.2,2,1|3,7|0|9,1|5,21|22,2|2|3,301|302|303,10|10|10,1,3002,"
                     "41,3001\n"
                     "3002,2,200,2,20,10|10|10,1|1|1,5,,7,,,,,,,,,3002\n"
                     "3003,4,400,5,80,,,1,3,7,,,,,,,,,3003\n");
        tables.Write("PBPetLevelConfig",
                     "PetLevel,Gold,PetLevelScore\n0,0,1\n1,100,1\n2,200,2\n3,300,3\n4,400,4\n5,500,5\n"
                     "6,600,6\n");
        tables.Write("PBPetStarLevelCoefficientConfig",
                     "PetStarLevel,PetStarLimitPetLevel,PetUpStarNeedPlayerLevel,"
                     "PetAttributeStarLevelCoefficient,PetStarLevelScore\n"
                     "0,1,1,1,0\n1,4,1,1,10\n2,5,3,1.5,20\n3,6,1,2,30\n4,6,1,3,40\n5,6,1,4,50\n");
        tables.Write("PBPetFieldConfig",
                     "PetFieldID,PetFieldNeedPlayerLevel,PetFieldPrice\n1,1,0\n2,1,200\n3,10,0\n");
        tables.Write("PBPetBandConfig", "PetBand,PetBandNeedPetID\n1,3001|3002\n2,3001|3003\n");
        SignIn();
    }

    static PetController& pets() { return player<PetController>(); }
    // Hatches it, if need be.
    PetModel& Pet(int32_t id) {
        if (!pets().CheckIsObtainedPet(id)) pets().ObtainFragment(id, 100, false);
        return *model().PetModels[id];
    }
};

}  // namespace game
