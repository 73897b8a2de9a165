/*
 * Fills a gear icon from one piece: background and frame are looked up by its quality, the picture
 * by its id, while stars and level text come from the values the piece has now.
 */
#include "gear/views/gear_icon.h"

#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "gear/gear_model.h"
#include "gear/gear_texts.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {

void SetGearLevelStarViewContent(const GearModel& gear, LevelStarIconWithBackgroundView& view) {
    view.UpdateContents(SpriteCache::GetSprite(IconLookups::GetGearQualityBackgroundName(gear.QualityLevel)),
                        GearTexts::GetGearIcon(gear.Id),
                        SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(gear.QualityLevel)),
                        gear.GearStarLevel, " " + GearTexts::GetGearLevelString(gear.GearLevel));
}

}  // namespace game
