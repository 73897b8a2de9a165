// What the game ships with: every hero can reach the top, and everything has a name.
#include <set>

#include "battle/team/attribute_tables.h"
#include "engine/base/text_values.h"
#include "heroes/passive_skills.h"
#include "proto/battle_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/gear_records.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/player_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/heroes/heroes_fixture.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Stars = PBHeroStarLevelCoefficientConfig;

class HeroTablesTest : public HeroesFixture {
  protected:
    // The class he starts with comes first, then those it can change into. Only the first class's
    // list is read; the lists of the later ones aren't followed.
    static std::vector<const PBClassConfig*> ClassesOf(const PBHeroConfig& hero) {
        std::vector<const PBClassConfig*> classes{GetConfig<PBClassConfig>(hero.classid())};
        for (const IntEntry& entry : Column(classes.front()->changeclassid()))
            classes.push_back(GetConfig<PBClassConfig>(entry.value()));
        return classes;
    }
};

TEST_F(HeroTablesTest, EveryHeroFindsHisWayToTheTop) {
    const auto stars = GetAllConfigs<Stars>();
    std::map<int32_t, int> heroesOfType;
    for (const auto& hero : GetAllConfigs<PBHeroConfig>()) {
        const std::vector<const PBClassConfig*> classes = ClassesOf(hero);
        ++heroesOfType[classes.front()->classtypeid()];
        EXPECT_EQ(classes.size(), 3u) << hero.heroid();
        for (const PBClassConfig* heroClass : classes) {
            SCOPED_TRACE(heroClass->classid());
            const Column currencies(heroClass->classupstarcurrencyids());
            // Runs to the star before the last, as nothing is paid after the top one. A price is
            // found by the key of its currency, so the two columns must match entry by entry.
            for (int32_t star = hero.herostarlevel(); star < stars.Count(); ++star)
                for (const IntEntry& currency : currencies)
                    EXPECT_TRUE(Column(stars.Find(star)->heroupstarcurrencynum()).Has(currency.key()));
            EXPECT_GE(Column(heroClass->passiveskillids()).Count(), 10);
            for (const auto* skins : {&heroClass->bodyskinpartids(), &heroClass->hatskinpartids(),
                                      &heroClass->weaponskinpartids(), &heroClass->offhandskinpartids()})
                EXPECT_EQ(Column(*skins).Count(), 3);
        }
        EXPECT_TRUE(GetConfig<PBActiveSkillConfig>(Column(hero.activeskillids()).Get(0)));
        EXPECT_LE(hero.herostarlevel(), 5) << "who begins higher never changes his class";
    }
    // Each type has exactly three heroes, by the class they begin with. An empty map would pass
    // this, too, so the types are counted as well: 6 * 3 = 18 heroes.
    EXPECT_THAT(heroesOfType, testing::Each(testing::Pair(testing::Ge(1), 3)));
    EXPECT_EQ(heroesOfType.size(), 6u);
}

TEST_F(HeroTablesTest, ANewHerosPowerIsWhatTheFormulasGive) {
    for (const auto& config : GetAllConfigs<PBHeroConfig>()) {
        HeroModel hero(config);
        hero.UpdateHoerModelCache();
        EXPECT_NEAR(hero.Power(), config.herodefaultpower(), 1) << config.heroid();
    }
}

// With all places open there is always another skill to win.
TEST_F(HeroTablesTest, PassivePlacesCanAllBeFilled) {
    for (const auto& config : GetAllConfigs<PBHeroConfig>()) {
        HeroModel hero(config);
        // Sets the stars he has gained, not the sum: one who begins with 3 gets 2, which makes 5.
        hero.Test_SetStar(5 - hero.originStarLevel());
        hero.Test_SetLevel(60);
        // A draw can come out empty, so filling four places may take several rounds. The limit of
        // 20 makes a skill table that is too small fail instead of running forever.
        for (int i = 0; i < 20 && hero.PassiveSkillsUnlockCount() < 4; ++i) hero.GenMissingPassiveSkills();
        EXPECT_EQ(hero.PassiveSkillsUnlockCount(), 4) << config.heroid();
        // 0 would mean that nothing is left to draw beside the four he knows.
        EXPECT_GT(PassiveSkillRules::RollPassiveSkillForSwap(hero), 0) << config.heroid();
    }
}

TEST_F(HeroTablesTest, EachPlaceHasGearOfEveryQualityAndClass) {
    for (const auto& place : GetAllConfigs<PBGearFieldConfig>()) {
        std::set<int32_t> qualities, classTypes;
        for (const auto& gear : GetAllConfigs<PBGearConfig>()) {
            if (gear.geartypeid() != place.geartypeid()) continue;
            // Gear with class type 0 counts by its quality, the rest by class type, so a piece
            // never counts for both. The sets must hold the same type, or the two branches would
            // not fit together; repeated values change nothing.
            gear.gearclasstypeid() == 0 ? qualities.insert(gear.gearqualitylevel())
                                        : classTypes.insert(gear.gearclasstypeid());
            // Each of its pools gives something that a hero can use.
            const GearModel piece(gear.gearid(), "");
            for (const auto& drawn : piece.randomAttribute->attribute_ids())
                EXPECT_TRUE(GetConfig<PBGearAttributeConfig>(drawn.attribute_id())) << gear.gearid();
        }
        EXPECT_EQ(qualities.size(), 6u) << place.gearfieldid();
        EXPECT_EQ(classTypes.size(), 6u) << place.gearfieldid();
    }
}

// What gear adds must reach an attribute of the hero.
TEST_F(HeroTablesTest, NoAttributeOfGearIsLost) {
    for (const auto& heroClass : GetAllConfigs<PBClassConfig>()) {
        // The attributes that the formulas of this class take from gear: a row with 104|204 gives
        // 104 and 204. Whatever gear adds under another id would go nowhere, as no formula asks
        // for it.
        std::set<int32_t> heard;
        for (const IntEntry& entry : Column(heroClass.tableattributeids())) {
            const auto* row = GetConfig<PBTableAttributeParameterConfig>(entry.value());
            for (const IntEntry& id : Column(row->gearattributeparameter())) heard.insert(id.value());
        }
        for (const auto& number : GetAllConfigs<PBGearNumericalAttributeConfig>())
            EXPECT_TRUE(heard.contains(number.attributeid())) << heroClass.classid();
        for (const auto& skill : GetAllConfigs<PBPassiveSkillConfig>())
            EXPECT_TRUE(heard.contains(skill.passiveskillattributeid())) << heroClass.classid();
    }
}

// The highest level that stars, talents and books allow must have its row: without one, all values are 0.
TEST_F(HeroTablesTest, HighLevelsHaveTheirRows) {
    // Written by hand, so they must be raised here when talents or books come to give more. If the
    // top star allowed level 100, heroes would need 130 rows.
    constexpr int32_t BONUS_OF_HEROES = 30, BONUS_OF_GEAR = 20;
    const auto heroStars = GetAllConfigs<Stars>();
    // The count stands for the highest level, and for the top star in Find, which holds while rows
    // are numbered from 1 without gaps.
    EXPECT_GE(GetAllConfigs<PBHeroLevelConfig>().Count(),
              heroStars.Find(heroStars.Count())->herostarlimitherolevel() + BONUS_OF_HEROES);
    const auto gearStars = GetAllConfigs<PBGearStarLevelCoefficientConfig>();
    EXPECT_GE(GetAllConfigs<PBGearLevelConfig>().Count(),
              gearStars.Find(gearStars.Count())->gearstarlimitgearlevel() + BONUS_OF_GEAR);
}

TEST_F(HeroTablesTest, EverythingHasItsNames) {
    std::set<std::string> keys;
    for (const char* room : {"heroes", "gear", "skins"}) {
        const std::string table = packer::ReadWhole(fmt::format("content/texts/English/{}.csv", room));
        // A key is what stands before the first comma, or the whole line if there is none. The
        // lines are views into the table's text, so the set must keep copies, which outlive this
        // round of the loop.
        for (const std::string_view line : engine::Split(table, '\n'))
            keys.emplace(line.substr(0, line.find(',')));
    }
    // Puts prefix and number together and looks the result up: hero 1 must have hero.name.1 and
    // hero.story.1.
    const auto expect = [&](int32_t id, std::initializer_list<const char*> names) {
        for (const char* name : names) EXPECT_TRUE(keys.contains(name + std::to_string(id))) << name << id;
    };
    for (const auto& row : GetAllConfigs<PBHeroConfig>()) expect(row.heroid(), {"hero.name.", "hero.story."});
    for (const auto& row : GetAllConfigs<PBClassConfig>())
        expect(row.classid(), {"hero.class.", "hero.class.desc."});
    for (const auto& row : GetAllConfigs<PBClassTypeConfig>()) expect(row.classtypeid(), {"hero.classtype."});
    // Names go by the base, so skills that share one share its texts. Bases from 90000 up are left
    // out.
    for (const auto& row : GetAllConfigs<PBActiveSkillConfig>())
        if (row.skillbaseid() < 90000) expect(row.skillbaseid(), {"skill.initial.", "skill.initial.desc."});
    for (const auto& row : GetAllConfigs<PBPassiveSkillConfig>())
        expect(row.skillbaseid(), {"skill.passive.", "skill.passive.desc."});
    for (const auto& row : GetAllConfigs<PBGearConfig>()) {
        expect(row.gearid(), {"gear_name_"});
        if (row.gearstory() == 1) expect(row.gearid(), {"gear_story_"});
    }
    for (const auto& row : GetAllConfigs<PBGearSetConfig>()) expect(row.gearsetid(), {"gear_set_name_"});
    // Only attributes that vary a skill need words of their own.
    for (const auto& row : GetAllConfigs<PBGearAttributeConfig>())
        if (!Column(row.skillvariationid()).IsEmpty())
            expect(row.gearattributeid(), {"gear.special.effect."});
    for (const auto& row : GetAllConfigs<PBSkinAttributeConfig>())
        if (row.skinparttypeid() > 0) expect(row.skinpartid(), {"skin.name.", "skin.src.", "skin.effect."});
}

}  // namespace
}  // namespace game
