#include "runes/views/rune_store_item_cell_view.h"

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_texts.h"
#include "runes/views/rune_info.h"
#include "storage/config_access.h"
#include "ui/buttons/common_button.h"

namespace game {

void RuneStoreItemCellView::UpdateContent(const RuneStoreItemCellViewModel& model) {
    const auto* rune = GetConfig<Torvane::Game::PBGlyphConfig>(model.runeId);
    if (!rune) return GetNode().SetActive(false);
    SetText("unlock/name", RuneTexts::GetRuneNameWithColor(rune->glyphbaseid(), rune->glyphquality()));
    if (auto* icon = GetNode().Find<engine::Image>("unlock/icon"))
        icon->SetSprite(SpriteCache::GetSprite(rune->glyphiconname()));
    BindClick("unlock/icon", [id = model.runeId] { RuneInfo::OpenAlert(id, false); });
    if (auto* button = GetNode().Find<CommonButton>("button")) {
        button->Init({.isAvailable = true, .isGreenBackgound = true});
        button->SetPrice(model.price, "FFFFFFFF", "EE6E24FF");
        Bind(button->OnClick(), model.purchaseEvent);
    }
}

static const engine::RegisterComponent s_runeStoreItemCellView =
    engine::ComponentFields<RuneStoreItemCellView, CollectionReusableView>("RuneStoreItemCellView");

}  // namespace game
