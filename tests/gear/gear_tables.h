#pragma once
#include "tests/scripted_tables.h"

namespace game {

// A handful of gear whose numbers can be checked by hand. 11 and 12 are weapons, 21 a helmet; 12 and 21
// belong to set 5. Attribute 1 gives attack (104), 2 health (101), 3 changes a skill.
inline void WriteGearTables(ScriptedTables& tables) {
    tables.Write(
        "PBGearConfig",
        "GearID,GearTypeID,GearClassTypeID,GearStarLevel,GearQualityLevel,GearQualityScore,GearSetID,"
        "GearRandomAttributeIDs\n"
        "11,1,0,1,1,100,0,1\n12,1,3,2,2,500,5,1|2\n21,2,0,1,1,50,5,2\n");
    tables.Write(
        "PBGearTypeConfig",
        "GearTypeID,GearUpStarCurrencyIDs,GearAttributeGearTypeCoefficient\n1,11|12,1.2\n2,11|12,1\n");
    tables.Write("PBGearRandomAttributeConfig",
                 "GearRandomAttributeID,GearAttributeID,GearAttributeWeight\n1,1|2,50|50\n2,3,10\n");
    tables.Write("PBGearAttributeConfig",
                 "GearAttributeID,GearAttributeType,GearNumericalAttributeIDs,GearNumericalAttributeWeight,"
                 "SkillVariationID\n"
                 "1,1,41|42,0|100,\n2,1,43,100,\n3,2|3,,,3001|3002\n51,1,51,1,\n52,3,,,3003\n");
    tables.Write("PBGearNumericalAttributeConfig",
                 "GearNumericalAttributeID,AttributeQualityScore,AttributeID,AttributeBaseValue,"
                 "IncrementValue\n41,1,104,1,0\n42,20,104,10,2\n43,30,101,100,0\n51,0,104,7,99\n");
    tables.Write("PBGearLevelConfig",
                 "GearLevel,GearLevelScore,Gold,GearAttributeLevelCoefficient,GearRecycleGoldNum\n"
                 "1,1,200,1,40\n2,2,300,1,80\n3,3,400,1,120\n4,4,500,1,160\n5,5,600,1,200\n");
    tables.Write("PBGearStarLevelCoefficientConfig",
                 "GearStarLevel,GearStarLimitGearLevel,GearStarLevelScore,GearUpStarNeedPlayerLevel,"
                 "GearUpStarCurrencyNum,GearRecycleCurrencyNum,GearAttributeStarLevelCoefficient,"
                 "GearUpLevelGoldCoefficient,GearRecycleGoldBaseNum,GearRecycleGoldCoefficient\n"
                 "1,3,10,1,5|2,1|1,1,1,100,2\n2,5,20,99,0|0,3|1,1.5,1.5,100,2\n");
    tables.Write("PBGearFieldConfig",
                 "GearFieldID,GearFieldNeedHeroLevel,GearFieldNeedHeroStarLevel,GearTypeID\n"
                 "1,1,1,1\n2,1,1,2\n3,5,1,1\n4,1,9,1\n");
    tables.Write("PBGearSetConfig", "GearSetID,GearAttributeIDs,ActiveNums,GearIDs\n5,52|51,1|2,12|21\n");
}

}  // namespace game
