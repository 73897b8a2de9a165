// Each change of a hero shows at once in his values, and a login makes all heroes and gear from their rows.
#include <benchmark/benchmark.h>

#include "app/guid.h"
#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/hero_rows.h"

namespace {

using namespace game;
using namespace Torvane::Game;

// The game's own tables, which these figures depend on.
struct Content {
    Content() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }
    ~Content() {
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

// In full gear, with five passive skills and clothes that change others.
std::shared_ptr<HeroModel> MakeHero() {
    const auto hero = std::make_shared<HeroModel>(NewGuid(), *GetConfig<PBHeroConfig>(13));
    hero->Test_SetStar(7);
    hero->Test_SetLevel(100);
    hero->PassiveSkills = {100101, 100201, 100301, 100401, 100701};
    hero->UnlockGearSlot();
    for (int32_t type = 1; type <= 6; ++type)
        hero->SuitUpGear(std::make_shared<GearModel>(type * 10'000'000 + 1'010'401, NewGuid()), type, false);
    hero->WearSkin(HeroClothesPartsOrder::WEAPON, 161303);
    hero->UpdateHoerModelCache();
    return hero;
}

// The limit: 100 microseconds.
void RefreshAHeroInFullGear(benchmark::State& state) {
    const Content content;
    const auto hero = MakeHero();
    for (auto _ : state) hero->UpdateHoerModelCache();
}
BENCHMARK(RefreshAHeroInFullGear)->Unit(benchmark::kMicrosecond);

// The limit: 10 microseconds.
void CopyASkillWithThreeVariations(benchmark::State& state) {
    const Content content;
    const auto hero = MakeHero();
    hero->VariatedInitialSkills = {100161, 200001, 200007};
    const auto& skill = *GetConfig<PBActiveSkillConfig>(1610101);
    for (auto _ : state) benchmark::DoNotOptimize(hero->VariationInitialSkill(skill));
}
BENCHMARK(CopyASkillWithThreeVariations)->Unit(benchmark::kMicrosecond);

// The limit: 10 milliseconds.
void MakeTwentyHeroesAndThreeHundredPieces(benchmark::State& state) {
    const Content content;
    const DBHeroModel heroRow = MakeHero()->ToDBModel();
    const DBGearModel gearRow = GearModel(11'010'401, NewGuid()).ToDBModel();
    for (auto _ : state) {
        std::vector<std::shared_ptr<void>> all;
        for (int i = 0; i < 20; ++i) all.push_back(std::make_shared<HeroModel>(heroRow));
        for (int i = 0; i < 300; ++i) all.push_back(std::make_shared<GearModel>(gearRow));
        benchmark::DoNotOptimize(all);
    }
}
BENCHMARK(MakeTwentyHeroesAndThreeHundredPieces)->Unit(benchmark::kMillisecond);

}  // namespace
