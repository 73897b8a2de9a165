#pragma once
#include <fmt/ranges.h>

#include <set>

#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_stars.h"
#include "packer/work.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/hero_rows.h"
#include "tests/player/player_fixture.h"

namespace game {

// A new player with the game's own heroes and gear. His levels bring no rewards, so that his wallet changes
// only by what the test does.
class HeroesFixture : public PlayerFixture {
  protected:
    static constexpr int32_t FIRST_HERO = 13;
    static constexpr double PLENTY = 1e9;

    HeroesFixture() {
        for (const char* name : {"PBHeroConfig",
                                 "PBClassConfig",
                                 "PBClassTypeConfig",
                                 "PBClassAttributeConfig",
                                 "PBTableAttributeParameterConfig",
                                 "PBAttributeMapConfig",
                                 "PBHeroLevelConfig",
                                 "PBHeroStarLevelCoefficientConfig",
                                 "PBSkinAttributeConfig",
                                 "PBPlayerAvatarConfig",
                                 "PBActiveSkillConfig",
                                 "PBPassiveSkillConfig",
                                 "PBActiveSkillVariationConfig",
                                 "PBPassiveSkillVariationConfig",
                                 "PBGearConfig",
                                 "PBGearTypeConfig",
                                 "PBGearFieldConfig",
                                 "PBGearLevelConfig",
                                 "PBGearStarLevelCoefficientConfig",
                                 "PBGearSetConfig",
                                 "PBGearAttributeConfig",
                                 "PBGearNumericalAttributeConfig",
                                 "PBGearRandomAttributeConfig"})
            tables.Write(name, packer::ReadWhole(std::string("content/tables/") + name + ".csv"));
        std::string levels = "PlayerLevel,EXP\n";
        for (int level = 1; level <= 120; ++level) levels += std::to_string(level) + ",1000000\n";
        tables.Write("PBPlayerLevelConfig", levels);
    }

    HeroModel& Hero(int32_t configId = FIRST_HERO) {
        return *player<HeroController>().GetHeroModelByConfigID(configId);
    }
    CustomDouble Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    // Of everything that heroes and gear cost.
    void GivePlenty() {
        using Type = CurrencyType;
        for (const int32_t currency :
             {+Type::GEM, +Type::ENERGY, +Type::COIN, +Type::FitStone, +Type::WillStonre,
              +Type::KnowledgeStone, +Type::BlessingGem, +Type::PowerGem, +Type::THICK_FRUIT,
              +Type::MAGIC_FRUIT, +Type::SPIRIT_FRUIT, +Type::SPEED_FRUIT})
            player<Wallet>().EarnCurrency(currency, PLENTY, true);
    }
    // All that these rules can change, to compare two moments, or the file with the game.
    static std::string Describe(const UserModel& user) {
        std::set<std::string> lines;
        for (const int32_t type : user.currencyProperty.types()) {
            const CurrencyQuantity& amount = *user.currencyProperty.Find(type);
            lines.insert(
                fmt::format("currency {}: {} - {}", type, double(amount.Earned), double(amount.Spent)));
        }
        for (const auto& gear : user.OwnedGears) lines.insert("bag: " + Describe(*gear));
        for (const auto& hero : user.OwnedHeros) {
            const DBHeroModel row = hero->ToDBModel();
            lines.insert(fmt::format("hero {}: {} level {}, stars {}, class {}, {} | {} | {} | {}", row.Id,
                                     row.hero_id, row.hero_level, row.hero_growthStars, row.hero_classID,
                                     row.hero_clothesMap, row.hero_initialSkills, row.hero_passiveSkills,
                                     row.hero_power_records));
            for (int32_t place = 1; place <= GearBar::MAX_GEARBAR_SLOT; ++place)
                if (hero->Gears[place])
                    lines.insert(fmt::format("hero {} wears {}", row.Id, Describe(*hero->Gears[place])));
        }
        lines.insert("skins " + WriteBarList(user.OwnedSkins));
        return fmt::format("{}", fmt::join(lines, "\n"));
    }
    static std::string Describe(const GearModel& gear) {
        const DBGearModel row = gear.ToDBModel();
        return fmt::format("{} {} level {}, stars {}, {}, locked {}", row.uuid, row.gear_id, row.gear_level,
                           row.gear_star_level, row.gear_random_attribute_ids, row.lock_status);
    }
    static std::unique_ptr<UserModel> ReadFile() {
        auto loaded = LoadDB(PLAYER);
        EXPECT_TRUE(loaded) << loaded.GetError().message;
        return *std::move(loaded);
    }
};

}  // namespace game
