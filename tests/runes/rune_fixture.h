#pragma once
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "runes/rune_controller.h"
#include "runes/rune_mining.h"
#include "runes/rune_model.h"
#include "runes/rune_upgrades.h"
#include "tests/player/player_fixture.h"

namespace game {

// A player with one hero, three kinds of runes and four mines, in small tables.
class RuneFixture : public PlayerFixture {
  protected:
    RuneFixture() {
        tables.Write("PBHeroConfig", "HeroID,ClassID,HeroStarLevel\n11,111,3\n");
        tables.Write("PBClassConfig", "ClassID,ClassTypeID\n111,3\n");
        tables.Write("PBClassTypeConfig", "ClassTypeID,ClassIDs\n3,111\n");
        // 11: a number that can't be worn with 21; 21: skills, for the hero's class; 31: for another class;
        // 41: food.
        tables.Write("PBGlyphConfig",
                     "GlyphID,GlyphBaseID,GlyphTypeID,MutexGlyphID,GlyphQuality,GlyphLevel,RearGlyphID,"
                     "GlyphBaseEXP,GlyphEXP,GlyphClassTypeID,GlyphAttributeType,AttributeID,AttributeValue,"
                     "SkillVariationID\n"
                     "1101,11,1,2,1,1,1102,70,100,,1,104|105|106,10|20,\n"
                     "1102,11,1,2,1,2,1103,120,200,,1,104,30,\n"
                     "1103,11,1,2,1,3,1103,200,,,1,104,50,\n"
                     "2101,21,2,,2,1,2101,90,,3,2|3|4,,,71|72\n"
                     "3101,31,1,,1,1,3101,90,,4,1,104,5,\n"
                     "4101,41,9,,3,1,4101,250,,,0,,,\n");
        tables.Write("PBGlyphFieldConfig",
                     "GlyphFieldID,GlyphFieldNeedHeroStarLevel,GlyphTypeID\n1,3,1|2\n2,3,1|2\n3,4,1|2\n");
        tables.Write("PBGlyphRandomConfig",
                     "GlyphPackageID,MutexGlyphPackageID,RearGlyphPackageID,RearGlyphPackageProbability,"
                     "DrawGlyphPackagePrice,GetFragmentProbability,GetFragmentNum,GlyphID,GlyphWeight\n"
                     "1,,2,4999,30,2999,1|3,1101|2101,10|10\n"
                     "2,,3,10000,40,0,,1101,10|10\n"
                     "3,2,,,50,0,,1101,10\n"
                     "4,,,,60,0,,4101,10\n");
        tables.Write("PBGlyphShopConfig",
                     "GlyphShopOrderID,GlyphID,BuyGlyphNeedCurrencyNum,BuyGlyphNeedPlayerLevel\n1,2101,20,1\n"
                     "2,2101,20,90\n");
        tables.Write("PBExtraGlyphBagSlotConfig",
                     "GlyphBagSlotPurchaseTime,GlyphBagSlotPrice,GlyphBagSlotNum\n1,50,10\n");
        SignIn();
    }

    static RuneController& runes() { return player<RuneController>(); }
    static RuneMining& mining() { return player<RuneMining>(); }
    static RuneUpgrades& upgrades() { return player<RuneUpgrades>(); }
    HeroModel& Hero() { return *player<HeroController>().ObtainHeroModel(11); }
    RuneController::Rune Get(int32_t runeId) {
        return runes().GetRuneModelByUUID(runes().ObtainRune(runeId)->id);
    }
    static CustomDouble Count(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    static void Give(int32_t currency, double amount) {
        player<Wallet>().EarnCurrency(currency, amount, true);
    }
    MiningModel& Mine(int32_t id) { return *mining().FindPlace(id); }
};

}  // namespace game
