/*
 * Checks a hero's power, skills, gear sets, skins, runes and saved forms against small tables
 * written out as CSV text. The fixture fills these tables anew for each test, so a test may
 * rewrite one without touching the next. Most tests build a hero from row 1, change him, and
 * compare his power with a sum done by hand. Where chance has a part, scripted dice give the
 * numbers.
 */
#include "heroes/hero_model.h"

#include "app/guid.h"
#include "engine/base/virtual_device.h"
#include "gear/gear_model.h"
#include "heroes/passive_skills.h"
#include "proto/heroes_config.pb.h"
#include "proto/heroes_records.pb.h"
#include "storage/config_access.h"
#include "storage/rows/hero_rows.h"
#include "tests/gear/gear_tables.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Part = HeroClothesPartsOrder;

// Hero 1 is of class 31, which has attack (104) alone: 100 at the beginning and 10 with each level.
class HeroModelTest : public testing::Test {
  protected:
    HeroModelTest() {
        WriteGearTables(tables);
        tables.Write("PBHeroConfig",
                     "HeroID,ClassID,HeroStarLevel,HeroDefaultPower,ActiveSkillIDs\n1,31,1,50,7001\n");
        tables.Write("PBClassConfig",
                     "ClassID,ClassTypeID,TableAttributeIDs,BodySkinPartIDs,HatSkinPartIDs,WeaponSkinPartIDs,"
                     "OffHandSkinPartIDs,PassiveSkillIDs\n31,3,1,11,12,13,14,201|211|221\n");
        // 104 is a plain sum and 204 a share on top: the last test gets (110 + 30) * 1.5 from 30
        // and 0.5. An attribute id that a source's column here doesn't list adds nothing to the
        // hero.
        tables.Write(
            "PBTableAttributeParameterConfig",
            "TableAttributeID,ClassAttributeParameter,TableAttributeFormulaID,GearAttributeParameter,"
            "PassiveSkillAttributeParameter\n1,1,1,104|204,104|204\n");
        tables.Write("PBClassAttributeConfig",
                     "ClassAttributeID,AttributeID,BaseValue,IncrementValue,AttributeCoefficient\n"
                     "1,104,100,10,1\n");
        tables.Write("PBAttributeMapConfig",
                     "AttributeID,AttributeTypeID,AttributePowerCoefficient\n104,2,2\n");
        tables.Write("PBHeroLevelConfig",
                     "HeroLevel,AttributeHeroLevelCoefficient\n1,1\n2,1\n3,1\n4,1\n5,1\n");
        tables.Write("PBHeroStarLevelCoefficientConfig",
                     "HeroStarLevel,HeroStarLimitActiveSkillNum,HeroStarLimitPassiveSkillNum,"
                     "BaseAttributeStarCoefficient,IncrementValueStarCoefficient\n"
                     "1,1,1,1,1\n2,1,2,2,1\n3,2,2,3,1\n");
        // Types and variations pair up by position: skin 16 brings 3003 as type 3, a passive
        // skill's variation, and 6 as type 4, a buff. Skins 13 and 15 bring the same 3001, which
        // lets a test wear it twice.
        tables.Write("PBSkinAttributeConfig",
                     "SkinPartID,SkinAttributeType,SkillVariationID\n"
                     "11,,\n12,,\n13,2,3001\n14,,\n15,2,3001\n16,3|4,3003|6\n");
        // 202 shares base 20 with 201 but isn't in the class's list, so it can't be drawn, yet a
        // hero who has it counts as knowing 201. 221 needs three stars; below that the weights add
        // up to 3 + 5 = 8.
        tables.Write("PBPassiveSkillConfig",
                     "PassiveSkillID,SkillBaseID,LearnSkillNeedHeroStarLevel,PassiveSkillWeight,"
                     "PassiveSkillAttributeID,PassiveSkillAttributeValue\n"
                     "201,20,1,3,104,5\n211,21,1,5,104,7\n221,22,3,9,204,0.5\n202,20,1,3,104,50\n");
        tables.Write("PBActiveSkillConfig", "ActiveSkillID,SkillBaseID\n7001,70\n");
        tables.Write("PBActiveSkillVariationConfig", "SkillVariationID,SkillBaseID\n3001,70\n");
        tables.Write(
            "PBPassiveSkillVariationConfig",
            "SkillVariationID,SkillBaseID,PassiveSkillAttributeValue,PassiveSkillAttributeValueMergeType\n"
            "3003,20,2,3\n");
    }
    // Gives a hero with no passive skill learned, at one star and level 1, whose power is 2 * (100
    // + 10) = 220. The tests reckon from this number.
    static HeroModel Shown() {
        HeroModel hero(*GetConfig<Torvane::Game::PBHeroConfig>(1));
        hero.UpdateHoerModelCache();
        return hero;
    }
    static std::shared_ptr<GearModel> Piece(int32_t id) { return std::make_shared<GearModel>(id, NewGuid()); }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    ScriptedTables tables;
};

TEST_F(HeroModelTest, ANewHeroLearnsForEachOpenPlace) {
    ScriptedDice dice(device, {2});  // of 1 to 8: the first skill weighs 3, the second 5
    const HeroModel hero("id", *GetConfig<Torvane::Game::PBHeroConfig>(1));
    EXPECT_THAT(hero.PassiveSkills, ElementsAre(201, 0));
    EXPECT_EQ(hero.GetInitialSkill(0), 7001);
    EXPECT_EQ(hero.Power(), 2 * (100 + 10 + 5));
    EXPECT_EQ(hero.AuthPower(), 230);
    EXPECT_TRUE(hero.IsNew);
}

TEST_F(HeroModelTest, DrawsOnlyWhatHeDoesntKnowYet) {
    HeroModel hero = Shown();
    // An ordinary draw takes the first skill whose running sum is greater than the roll: 3 is past
    // 201's sum of 3 and 7 is under 8, so both give 211, while 8 gives nothing. The draw for a
    // swap still takes 211 at 8.
    ScriptedDice dice(device, {3, 7, 8, 8});
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkill(hero), 211);
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkill(hero), 211);
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkill(hero), 0);
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkillForSwap(hero), 211);
    // 202 blocks 201 through their common base and 211 is known itself; 221 waits for three stars,
    // so both draws are left with nothing.
    hero.PassiveSkills = {202, 211};
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkill(hero), 0);
    EXPECT_EQ(PassiveSkillRules::RollPassiveSkillForSwap(hero), 0);
}

TEST_F(HeroModelTest, StarsOpenPlacesForSkills) {
    EXPECT_EQ(PassiveSkillRules::GetMaxPassiveSkillCount(), 2);
    const std::tuple<int, bool, int> cases[] = {{1, false, 3}, {0, true, 1}, {1, true, 2}, {5, true, 3}};
    for (const auto& [place, isPassive, stars] : cases)
        EXPECT_EQ(PassiveSkillRules::GetHeroSkillUnlockNeedStarLevel(place, isPassive), stars) << place;
    HeroModel hero = Shown();
    // Adds two stars to his one. The third star opens a second active place, which stays empty,
    // and the power is the old one until the properties are worked out again.
    hero.Starup(2, false);
    EXPECT_EQ(hero.GetInitialSkill(1), InitialSkillBar::EMPTY);
    EXPECT_EQ(hero.Power(), 220);  // his values follow later
    hero.UpdateHeroBasicProperties();
    EXPECT_EQ(hero.Power(), 2 * (300 + 10));
}

TEST_F(HeroModelTest, GearSetsWakePieceByPiece) {
    HeroModel hero = Shown();
    hero.PassiveSkills = {201, 0};
    ASSERT_TRUE(hero.Gears.CheckLocationUnlock(2));
    EXPECT_FALSE(hero.Gears.CheckLocationUnlock(3));  // from level 5 on
    EXPECT_FALSE(hero.Gears.CheckLocationUnlock(4));  // with 9 stars
    const auto sword = Piece(12), helmet = Piece(21);
    sword->randomAttribute = helmet->randomAttribute = nullptr;
    // One piece changes the passive skill, two bring attack.
    hero.SuitUpGear(sword, 1, true);
    EXPECT_EQ(hero.Power(), 2 * (110 + 15));
    hero.SuitUpGear(helmet, 2, true);
    EXPECT_EQ(hero.Power(), 2 * (110 + 15 + 7));
    EXPECT_EQ(hero.TakeOffGear(2, true), helmet);
    EXPECT_EQ(hero.Power(), 2 * (110 + 15));
    hero.TakeOffGear(1, true);
    EXPECT_TRUE(hero.HeroGearSets.empty());
    EXPECT_EQ(hero.Power(), 2 * (110 + 5));
    // Stays at the highest power reached, with both pieces on, though he now has less.
    EXPECT_EQ(hero.AuthPower(), 2 * (110 + 15 + 7));
    EXPECT_FALSE(hero.TakeOffGear(1, true));
    hero.SuitUpGear(sword, 3, true);
    EXPECT_EQ(hero.Power(), 2 * (110 + 5));
}

TEST_F(HeroModelTest, TwoPiecesOfAKindCountAsOne) {
    HeroModel hero = Shown();
    hero.Test_SetLevel(5);
    EXPECT_TRUE(hero.UnlockGearSlot());
    EXPECT_FALSE(hero.UnlockGearSlot());
    const auto one = Piece(12), other = Piece(12);
    hero.SuitUpGear(one, 1, false);
    hero.SuitUpGear(other, 3, false);
    // A set counts different gear ids, not pieces: two of gear 12 are one step, so taking one off
    // must not end what the other still gives.
    EXPECT_EQ(hero.HeroGearSets[5].GetGearSetCount(), 1);
    hero.TakeOffGear(3, false);
    EXPECT_THAT(hero.VariatedPassiveSkills, ElementsAre(3002, 3003)) << "the other piece does it, too";
}

TEST_F(HeroModelTest, ClothesChangeSkillsWhileTheyAreWorn) {
    HeroModel hero = Shown();
    EXPECT_THAT(hero.VariatedInitialSkills, ElementsAre(3001));
    EXPECT_TRUE(hero.IsInitialSkillCanbeImproved(0));
    EXPECT_FALSE(hero.IsInitialSkillCanbeImproved(1));
    hero.WearSkin(Part::HELMET, 15);  // does the same
    // 3001 now comes from the helmet alone; only when that goes, too, is the skill plain again.
    hero.WearSkin(Part::WEAPON, 11);
    EXPECT_THAT(hero.VariatedInitialSkills, ElementsAre(3001));
    hero.WearSkin(Part::HELMET, 12);
    EXPECT_THAT(hero.VariatedInitialSkills, IsEmpty());

    hero.ReplacePassiveSkill(0, 201, true);
    EXPECT_EQ(hero.Power(), 2 * (110 + 5));
    hero.WearSkin(Part::ARMOR, 16);
    EXPECT_THAT(hero.VariatedBuffs, ElementsAre(6));
    EXPECT_EQ(hero.Power(), 2 * (110 + 15));
    EXPECT_EQ(HeroModel(hero.ToDBModel()).Power(), 2 * (110 + 15)) << "and when the game starts anew";
}

TEST_F(HeroModelTest, ComesBackFromHisRow) {
    HeroModel hero = Shown();
    hero.Test_SetStar(2);
    hero.Test_SetLevel(3);
    hero.PassiveSkills = {201, 211};
    hero.WearSkin(Part::WEAPON, 15);
    hero.WearSkin(Part::Body, 16);
    hero.SuitUpGear(Piece(11), 1, true);
    const DBHeroModel row = hero.ToDBModel();
    // Pairs of place and skin. Body is place 5 here, apart from place 0, which still has 11, the
    // first of the class's body skins.
    EXPECT_EQ(row.hero_clothesMap, "0,11,1,12,2,15,4,14,5,16,");
    EXPECT_EQ(row.hero_passiveSkills, "201,211,");
    EXPECT_EQ(HeroModel(row).ToDBModel(), row);
    EXPECT_EQ(HeroModel(hero.ConvertToProtoBuffer()).ToDBModel(), row);
}

TEST_F(HeroModelTest, OldAndDamagedRowsGiveASoundHero) {
    DBHeroModel row = Shown().ToDBModel();
    row.hero_clothesMap = "0,11,1,999,";
    row.hero_initialSkills = "7001,";
    row.hero_passiveSkills = "201,,x,0,";
    row.newGearBarByteString = "no Base64!";
    row.hero_level = INT32_MIN;
    // His own first star on top of this number would overflow. So the growth must be cut down on
    // reading, or stars() would not come out above it.
    row.hero_growthStars = INT32_MAX;
    const HeroModel hero(row);
    EXPECT_EQ(hero.level, 1);
    EXPECT_GT(hero.stars(), hero.growthStars);
    EXPECT_TRUE(hero.IsWearSkin(12));
    EXPECT_EQ(hero.GetInitialSkill(0), 7001);
    EXPECT_THAT(hero.PassiveSkills, ElementsAre(201, 0));
    EXPECT_TRUE(hero.Gears.CheckLocationUnlock(1));

    // The old column is read first, and empty from the next save on.
    row.hero_gears.bytes.assign(6 * 17 + 4, 0);
    // Stretch 3 of 17 bytes, counted from 0, belongs to place 4, counted from 1, and a 1 in its
    // first byte opens that place.
    row.hero_gears.bytes[3 * 17] = 1;
    row.newGearBarByteString = "";
    const HeroModel old(row);
    EXPECT_TRUE(old.Gears.CheckLocationUnlock(4));
    EXPECT_TRUE(old.ToDBModel().hero_gears.bytes.empty());
}

TEST_F(HeroModelTest, RunesCountAtOnce) {
    HeroModel hero = Shown();
    hero.ReplacePassiveSkill(0, 201, true);
    hero.UpdateRuneAttprites({}, {}, {}, {3003});
    EXPECT_EQ(hero.Power(), 2 * (110 + 15)) << "one that changes a passive skill";
    hero.ReplacePassiveSkill(0, 0, true);

    hero.UpdateRuneAttprites({{104, 30}}, {}, {}, {});
    EXPECT_EQ(hero.Power(), 220);  // this class hears of runes under no id
    // Now runes have a column of their own, and the next update reads it: attack is 110 + 30 =
    // 140, times 1 + 0.5 is 210, and the power 420.
    tables.Write("PBTableAttributeParameterConfig",
                 "TableAttributeID,ClassAttributeParameter,TableAttributeFormulaID,GlyphAttributeParameter\n"
                 "1,1,1,104|204\n");
    hero.UpdateRuneAttprites({{104, 30}, {204, 0.5}}, {}, {}, {});
    EXPECT_EQ(hero.Power(), 2 * (110 + 30) * 1.5);
}

}  // namespace
}  // namespace game
