#include "levelmap/views/land_bubble.h"

#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/world_graphic.h"
#include "levelmap/land_coins.h"
#include "levelmap/stage_models.h"
#include "levelmap/views/land_gathering.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

constexpr double OFTEN = 1000;  // milliseconds

ViewItemType GetGround(const LandCoins& lands, const StageGroupModel& land) {
    for (const auto& [currency, generator] : land.currencyGeneratorModels)
        if (generator.storedCount >= lands.GetStoreLimit(generator))
            return ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_FULL;
    return lands.HasSomethingToCollect(land.stageGroupId)
               ? ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_NOT_FULL
               : ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_EMPTY;
}

}  // namespace

void LandBubble::OnCreate() {
    for (const char* part : {"ground", "icon"})
        if (auto* picture = GetNode().Find<engine::SpriteView>(part)) targetRenderers.emplace_back(picture);
}

void LandBubble::OnActivate() { Repeat<&LandBubble::OnTimer>(OFTEN); }

void LandBubble::UpdateContent(int32_t stageGroupId) {
    m_stageGroupId = stageGroupId;
    const StageGroupModel* land = player<LandCoins>().FindLand(stageGroupId);
    const bool isGathering = land && !land->currencyGeneratorModels.empty();
    GetNode().SetActive(isGathering);
    if (!isGathering) return;
    if (auto* ground = GetNode().Find<engine::SpriteView>("ground"))
        ground->SetSprite(SpriteCache::GetButtonIconSprite(GetGround(player<LandCoins>(), *land)));
    if (auto* icon = GetNode().Find<engine::SpriteView>("icon"))
        icon->SetSprite(SpriteCache::GetCurrencyIconSprite(land->currencyGeneratorModels.begin()->first));
}

void LandBubble::OnPointerClick(engine::PointerEvent& event) {
    BaseSceneButton::OnPointerClick(event);
    SpringFromTap(GetNode());
    OpenLandGathering(m_stageGroupId);
}

static const engine::RegisterComponent s_landBubble = engine::ComponentFields<LandBubble>("LandBubble");

}  // namespace game
