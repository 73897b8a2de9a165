// Whatever a player presses to make a hero stronger never makes him weaker, in whatever order he presses it.
#include <cstdlib>

#include "app/static_random.h"
#include "battles/tables.h"
#include "player/stored_rows.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "runes/rune_upgrades.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"
#include "tests/heroes/heroes_fixture.h"

namespace game {
namespace {

using namespace Torvane::Game;

class StrongerHeroesTest : public HeroesFixture {
  protected:
    StrongerHeroesTest() {
        battles::UseTables("content/tables");
        SignIn();
        model().SetLevel(120);
        GivePlenty();
        for (const auto& gear : GetAllConfigs<PBGearConfig>()) m_gears.push_back(gear.gearid());
        for (const auto& rune : GetAllConfigs<PBGlyphConfig>()) m_runes.push_back(rune.glyphid());
    }
    static int32_t Draw(const std::vector<int32_t>& ids) {
        return ids[size_t(StaticRandom::Next(int(ids.size())))];
    }
    HeroModel& BeginWith(int32_t heroId) {
        for (const auto& hero : model().OwnedHeros) DeleteRow(model(), *hero);
        model().OwnedHeros.clear();
        for (auto* runes : {&model().equipingRuneModels, &model().otherRuneModels}) {
            for (const auto& rune : *runes) DeleteRow(model(), *rune);
            runes->clear();
        }
        HeroModel& hero = *player<HeroController>().ObtainHeroModel(heroId);
        hero.UnlockGearSlot();
        return hero;
    }
    // Another bag, with pieces that somebody has sharpened, or not.
    void FillBag() {
        for (const auto& piece : std::vector(model().OwnedGears))
            player<GearController>().RemoveGearFromPackage(piece);
        for (int i = 0; i < 12; ++i) {
            GearController& gears = player<GearController>();
            const auto piece = gears.FindGearModelByInstanceId(gears.ObtainGearModel_Guid(Draw(m_gears)));
            for (int level = StaticRandom::Next(40); level > 0; --level) piece->UpdateGearLevel();
            for (int star = StaticRandom::Next(4); star > 0; --star) piece->UpdateGearStarLevel();
        }
    }
    // A rune that somebody finds goes into a free slot, or is melted for one that the hero wears.
    void UseRune(const HeroModel& hero) {
        RuneController& runes = player<RuneController>();
        const auto rune = runes.GetRuneModelByUUID(runes.ObtainRune(Draw(m_runes))->id);
        const auto worn = runes.GetHeroEquipingRuneModels(hero.id);
        for (int32_t slot = 1; slot <= 6 && !rune->belongHero; ++slot)
            if (!std::ranges::count(worn, slot, [](const auto& each) { return each->belongHeroSlot; }) &&
                std::ranges::count(runes.GetAllChoiceableRuneModels("", slot, hero.id), rune) &&
                runes.CheckEquipable(*rune, "", hero.id))
                runes.EquipRune(*rune, hero.id, slot);
        if (!rune->belongHero && !worn.empty())
            player<RuneUpgrades>().SynthesisRuneModel(worn.front()->id, {rune->id});
    }
    void WinStar(const HeroModel& hero) {
        const Column classes(hero.classConfig()->changeclassid());
        const bool changesClass =
            GetConfig<PBHeroStarLevelCoefficientConfig>(hero.stars())->changeclass() == 1;
        if (!changesClass) return player<HeroStars>().UpdateHeroStars(hero.id);
        player<HeroStars>().TransferHeroClass(hero.id,
                                              classes.At(StaticRandom::Next(classes.Count())).value(),
                                              HeroStars::HeroTransferActionType::FirstTime);
    }
    // Every button that spends something on a hero or dresses him.
    struct Button {
        const char* name;
        std::function<void(HeroModel&)> press;
    };
    std::vector<Button> GetButtons() {
        const auto drawPiece = [](const HeroModel& hero) {
            return hero.Gears[1 + StaticRandom::Next(GearBar::MAX_GEARBAR_SLOT)];
        };
        return {
            {"better gear",
             [this](HeroModel& hero) {
                 FillBag();
                 player<GearController>().AutoSetupGears(hero);
             }},
            {"a sharper piece",
             [drawPiece](HeroModel& hero) {
                 if (const auto gear = drawPiece(hero)) player<GearUpgrades>().UpdateGearLevel(gear, true);
             }},
            {"a star for a piece",
             [drawPiece](HeroModel& hero) {
                 if (const auto gear = drawPiece(hero)) player<GearUpgrades>().UpdateGearStarLevel(*gear);
             }},
            {"a level", [](HeroModel& hero) { player<HeroController>().UpgradeHeroLevel(hero, true); }},
            {"a star",
             [this](HeroModel& hero) {
                 if (StaticRandom::Next(4) == 0) WinStar(hero);
             }},
            {"an active skill",
             [](HeroModel& hero) {
                 player<HeroSkills>().UpdateSkill(hero.id, StaticRandom::Next(2), false);
             }},
            {"a passive skill",
             [](HeroModel& hero) { player<HeroSkills>().UpdateSkill(hero.id, StaticRandom::Next(4), true); }},
            {"a rune", [this](HeroModel& hero) { UseRune(hero); }}};
    }

  private:
    std::vector<int32_t> m_gears, m_runes;
};

// HEROES=500 lets as many heroes press a hundred thousand buttons.
TEST_F(StrongerHeroesTest, NoButtonMakesAHeroWeaker) {
    constexpr int PRESSES = 200;
    const char* wanted = getenv("HEROES");
    std::vector<int32_t> heroes;
    for (const auto& hero : GetAllConfigs<PBHeroConfig>()) heroes.push_back(hero.heroid());
    const std::vector<Button> buttons = GetButtons();
    std::map<std::string, int> helped;
    for (int round = 0; round < (wanted ? atoi(wanted) : 10); ++round) {
        const SaveScope scope(PLAYER);  // nobody reads the file meanwhile
        HeroModel& hero = BeginWith(Draw(heroes));
        for (int press = 0; press < PRESSES; ++press) {
            const double before = hero.Power();
            const int32_t skill = hero.GetInitialSkill(0);
            const Button& button = buttons[size_t(StaticRandom::Next(int(buttons.size())))];
            button.press(hero);
            helped[button.name] += hero.Power() > before || hero.GetInitialSkill(0) > skill;
            EXPECT_GE(hero.Power(), before * 0.99999)
                << button.name << ", hero " << hero.configId << ", stars " << hero.stars();
        }
    }
    for (const auto& [button, times] : helped) EXPECT_GT(times, 0) << button << " never helps";
    Keep();  // bags that nobody found
}

}  // namespace
}  // namespace game
