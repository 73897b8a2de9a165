#include "runes/views/rune_icon.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "proto/runes_config.pb.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {

void SetRuneLevelStarIconContent(const Torvane::Game::PBGlyphConfig& rune, bool showInPackage,
                                 LevelStarIconWithBackgroundView& view) {
    const bool isAtLastLevel = rune.rearglyphid() == rune.glyphid();
    const std::string level = isAtLastLevel ? GetText("common.max") : std::to_string(rune.glyphlevel());
    view.UpdateContents(SpriteCache::GetButtonIconSprite(showInPackage ? ViewItemType::Rune_Icon_BG_Package
                                                                       : ViewItemType::Rune_Icon_BG_Material),
                        SpriteCache::GetSprite(rune.glyphiconname()), GetText("common.lv", level),
                        engine::ImageMode::Sliced);
}

void InitRuneIcon(LevelStarIconWithBackgroundView& view) {
    constexpr float SIZE = 120;
    constexpr int STAR_SIZE = 24, LEVEL_SIZE = 20, GROUND_MARGIN = 5;
    if (!view.IsInited()) view.Init(SIZE, SIZE, STAR_SIZE, LEVEL_SIZE, 0, 0, GROUND_MARGIN);
}

}  // namespace game
