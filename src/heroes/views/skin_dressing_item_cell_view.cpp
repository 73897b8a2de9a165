#include "heroes/views/skin_dressing_item_cell_view.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "proto/heroes_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/config_access.h"

namespace game {

void SkinDressingItemCellView::UpdateCellView(int32_t skinId) {
    m_skinId = skinId;
    const auto* skin = GetConfig<Torvane::Game::PBSkinAttributeConfig>(skinId);
    const bool isRare = skin && skin->skinpartrarity() == 1;
    if (auto* icon = GetNode().Find<engine::Image>("icon"))
        icon->SetSprite(SpriteCache::GetSprite(SkinWardrobe::GetSkinIconAssetName(skinId)));
    if (auto* border = GetNode().Find<engine::Image>("border"))
        border->SetSprite(SpriteCache::GetSprite(isRare ? "bg_frame_skin_senior" : "bg_frame_skin"));
    ShowPart("light", isRare);
    ShowPart("owned", player<SkinWardrobe>().IsOwnedSkin(skinId));
    BindClick([this, skinId] {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::View_Select_SkinItem, this).Add(Identifies::SELECTED_SKIN, skinId));
    });
}

void SkinDressingItemCellView::UpdateSelector(int32_t selectedId) {
    ShowPart("selector", selectedId > 0 && selectedId == m_skinId);
}

static const engine::RegisterComponent s_skinDressingItemCellView =
    engine::ComponentFields<SkinDressingItemCellView, CollectionReusableView>("SkinDressingItemCellView");

}  // namespace game
