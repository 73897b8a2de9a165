/*
 * Finds sprites for classes, skin parts and currencies, and builds the lists that let a text draw
 * icons in place of names. Class lookups go from the class row to its type row, which names the
 * sprites; a missing row ends in a null sprite.
 */
#include "player/user_icons.h"

#include <fmt/format.h>

#include "assets/sprite_cache.h"
#include "engine/ui/icon_text.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Torvane::Game::PBClassConfig;
using Torvane::Game::PBClassTypeConfig;

const PBClassTypeConfig* FindType(int32_t classId) {
    const auto* row = GetConfig<PBClassConfig>(classId);
    return row ? GetConfig<PBClassTypeConfig>(row->classtypeid()) : nullptr;
}

// Id 0 skips the class table and takes type row 0 directly. GetClassSprite uses FindType instead,
// so 0 is an ordinary class id there.
const PBClassTypeConfig* FindTypeOrAll(int32_t classId) {
    return classId == 0 ? GetConfig<PBClassTypeConfig>(0) : FindType(classId);
}

engine::SpriteRef IconOf(const PBClassTypeConfig* type) {
    return type ? SpriteCache::GetSprite(type->classtypeiconid()) : nullptr;
}

}  // namespace

engine::SpriteRef UserIcons::GetClassSprite(int32_t classId) { return IconOf(FindType(classId)); }
engine::SpriteRef UserIcons::GetClassTypeSprite(int32_t classId) { return IconOf(FindTypeOrAll(classId)); }

engine::SpriteRef UserIcons::GetClassTypeBackgroundSprite(int32_t classId) {
    const PBClassTypeConfig* type = FindTypeOrAll(classId);
    return type ? SpriteCache::GetSprite(type->classiconbackground()) : nullptr;
}

engine::SpriteRef UserIcons::GetSkinPartIcon(int32_t partTypeId) {
    static constexpr const char* ICONS[] = {"icon_clothes_classify_l", "icon_hat_classify_l",
                                            "icon_weapon_classify_l", "icon_armor_classify_l"};
    // Part numbers start at 1, so part 3 takes ICONS[2], the weapon. The order of ICONS is
    // therefore fixed.
    return partTypeId >= 1 && partTypeId <= 4 ? SpriteCache::GetSprite(ICONS[partTypeId - 1]) : nullptr;
}

UserIcons::TextIcons UserIcons::GetClassTextIcons() {
    TextIcons icons;
    const auto add = [&icons](int32_t classId) {
        icons.emplace_back(UserTexts::GetClassIconName(classId),
                           SpriteCache::GetSprite(fmt::format("class_icon_{}", classId)));
    };
    add(0);
    for (const PBClassConfig& row : GetAllConfigs<PBClassConfig>()) add(row.classid());
    return icons;
}

UserIcons::TextIcons UserIcons::GetCurrencyTextIcons() {
    TextIcons icons;
    // The sheet has an icon for every number, so it knows the last one.
    for (int32_t id = 0; const engine::SpriteRef icon = SpriteCache::GetCurrencyIconSprite(id); ++id)
        icons.emplace_back(UserTexts::GetCurrencyIconName(id), icon);
    return icons;
}

// The test comes first so that the list isn't built for a text that would keep its own icons.
void UserIcons::SetClassTextWithIconConfig(engine::IconText& target) {
    if (!target.HasIcons()) target.SetIcons(GetClassTextIcons());
}
void UserIcons::SetCurrencyTextWithIconConfig(engine::IconText& target) {
    if (!target.HasIcons()) target.SetIcons(GetCurrencyTextIcons());
}

}  // namespace game
