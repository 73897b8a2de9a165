#include "pets/views/pet_target_view.h"

#include <algorithm>

#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/buttons/class_button_selection.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int PLACES = 6, FRONT_PLACES = 3;
constexpr float CLASS_SIZE = 64, CLASS_MARGIN = 8;

}  // namespace

struct PetBattleEffectItemCellViewModel {
    std::string backgroundName = "bg_position_01";
    std::string arrowName = {};  // none for a place that the pet doesn't reach
};

// One place of a battle.
class PetBattleEffectItemCellView : public BaseView {
  public:
    void UpdateContent(const PetBattleEffectItemCellViewModel& model) {
        if (auto* background = GetNode().Find<engine::Image>("background"))
            background->SetSprite(SpriteCache::LoadCachedSprite(model.backgroundName));
        auto* arrow = GetNode().Find<engine::Image>("arrow");
        if (!arrow) return;
        arrow->GetNode().SetActive(!model.arrowName.empty());
        if (!model.arrowName.empty()) arrow->SetSprite(SpriteCache::LoadCachedSprite(model.arrowName));
    }
};

// A class of heroes.
class PetClassEffectItemCellView : public BaseView {
  public:
    void UpdateContent(const PBClassTypeConfig* classType) {
        auto* icon = GetNode().Find<ClassButtonSelectionView>("class");
        if (!icon || !classType) return;
        if (!icon->IsInited()) icon->Init(CLASS_SIZE, CLASS_SIZE, CLASS_MARGIN);
        icon->UpdateContents(IconLookups::GetClassIconButtonBackSprite(classType->classiconbackground()),
                             IconLookups::GetClassIconSprite(classType->classtypeiconid()),
                             classType->classtypeid(), nullptr);
    }
};

void PetTargetView::UpdateContent(const PBPetConfig& pet) {
    SetText("desc", PetTexts::GetPetEffectTargetDesc(pet.petid()));
    const int32_t kind = pet.affecttargettype();
    const auto has = [&](int32_t place) {
        return std::ranges::any_of(pet.affecttargetparameter(),
                                   [&](const IntEntry& entry) { return entry.value() == place; });
    };
    const bool isByClass =
        kind == PetPreference::HERO_CLASS_DEFINE || kind == PetPreference::ENEMY_CLASS_DEFINE;
    engine::Node* classes = GetNode().Find("classLayout");
    engine::Node* places = GetNode().Find("battlePositionLayout");
    if (classes) classes->SetActive(isByClass);
    if (places) places->SetActive(!isByClass);
    if (isByClass && classes) {
        std::vector<const PBClassTypeConfig*> rows;
        for (const auto& entry : Column(pet.affecttargetparameter()))
            rows.push_back(GetConfig<PBClassTypeConfig>(entry.value()));
        ShowCells<PetClassEffectItemCellView>(*classes, "PetClassEffectItemCellView", rows);
    }
    if (isByClass || !places) return;
    // The player's own second row stands above the first, as in the team editor.
    std::vector<PetBattleEffectItemCellViewModel> heroes(PLACES), enemies(PLACES);
    for (int i = 0; i < PLACES; ++i) {
        const int32_t place = i < FRONT_PLACES ? i + 1 + FRONT_PLACES : i + 1 - FRONT_PLACES;
        if (kind == PetPreference::PLAYER_BATTLE_POSITION_DEFINE && has(place))
            heroes[size_t(i)] = {"bg_position_02", "bg_position_arrow_up"};
        if (kind == PetPreference::ENEMY_ALL_DEFINE ||
            (kind == PetPreference::ENEMY_BATTLE_POSITION_DEFINE && has(i + 1)))
            enemies[size_t(i)] = {"bg_position_03", "bg_position_arrow_down"};
    }
    if (engine::Node* own = places->Find("heroes"))
        ShowCells<PetBattleEffectItemCellView>(*own, "PetBattleEffectItemCellView", heroes);
    if (engine::Node* others = places->Find("enemies"))
        ShowCells<PetBattleEffectItemCellView>(*others, "PetBattleEffectItemCellView", enemies);
}

static const engine::RegisterComponent s_petTargetView =
    engine::ComponentFields<PetTargetView>("PetTargetView");
static const engine::RegisterComponent s_petBattleEffectItemCellView =
    engine::ComponentFields<PetBattleEffectItemCellView>("PetBattleEffectItemCellView");
static const engine::RegisterComponent s_petClassEffectItemCellView =
    engine::ComponentFields<PetClassEffectItemCellView>("PetClassEffectItemCellView");

}  // namespace game
