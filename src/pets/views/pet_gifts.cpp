#include "pets/views/pet_gifts.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_texts.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"
#include "ui/base_view.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/widgets/cell_row.h"

namespace game {

// A gift that a pet gains with a level.
struct PetUpgradePropertyCellViewModel {
    int32_t level = 0;
    bool active = false;  // the pet has reached it
    std::string title, desc;
};

class PetUpgradePropertyCellView : public BaseView {
  public:
    void UpdateContent(const PetUpgradePropertyCellViewModel& model) {
        if (auto* ground = GetNode().Get<engine::Image>())
            ground->SetSprite(SpriteCache::LoadCachedSprite(model.active ? "bg_bonus_attributes_01"
                                                                         : "bg_bonus_attributes_02"));
        SetText("levelText", HeroTexts::GetHeroLevelString(model.level));
        if (auto* button = GetNode().Get<ButtonCom>())
            ShowTipWhileHeld(*button, [model](const engine::PointerEvent& event) {
                ToolTipsPage::ShowTips(model.title, model.desc, event.position, false);
            });
    }
};

void ShowPetGifts(engine::Node& row, const PetModel& pet) {
    std::vector<PetUpgradePropertyCellViewModel> gifts;
    for (const PetGift& gift : pet.GetGifts()) {
        if (!GetConfig<Torvane::Game::PBPetAttributeConfig>(gift.attriteuteId)) continue;
        const bool isReached = pet.PetLevel() >= gift.activeLevel;
        const auto colour = [&](const std::string& text) {
            return isReached ? fmt::format("<color=#7BCE21>{}</color>", text) : text;
        };
        gifts.push_back({gift.activeLevel, isReached,
                         colour(GetText("pet.upgrade.levelDetail", gift.activeLevel)),
                         colour(PetTexts::GetPetAttirbuteDescString(gift.attriteuteId))});
    }
    ShowCells<PetUpgradePropertyCellView>(row, "PetUpgradePropertyCellView", gifts);
}

static const engine::RegisterComponent s_petUpgradePropertyCellView =
    engine::ComponentFields<PetUpgradePropertyCellView>("PetUpgradePropertyCellView");

}  // namespace game
