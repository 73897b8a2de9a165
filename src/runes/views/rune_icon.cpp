#include "runes/views/rune_icon.h"

#include "app/localization_service.h"
#include "app/string_custom_format.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "proto/runes_config.pb.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {

void SetRuneLevelStarIconContent(const Torvane::Game::PBGlyphConfig& rune, bool showInPackage,
                                 LevelStarIconWithBackgroundView& view) {
    const LocalizationService& texts = LocalizationService::Instance();
    const bool isAtLastLevel = rune.rearglyphid() == rune.glyphid();
    const std::string level = isAtLastLevel ? texts.Get("common.max") : std::to_string(rune.glyphlevel());
    view.UpdateContents(SpriteCache::GetButtonIconSprite(showInPackage ? ViewItemType::Rune_Icon_BG_Package
                                                                       : ViewItemType::Rune_Icon_BG_Material),
                        SpriteCache::GetSprite(rune.glyphiconname()),
                        StringCustomFormat::CustomFormat(texts.Get("common.lv"), level),
                        engine::ImageMode::Sliced);
}

}  // namespace game
