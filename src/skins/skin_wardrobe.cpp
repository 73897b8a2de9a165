/*
 * Keeps the list of skins a player owns, along with the sums of their attributes and the marks for
 * new ones. AddSkins changes all three in memory, and ObtainSkin adds the saving. The sums can be
 * worked out from the list and the skin table, so RefreshSkinAttributeCache rebuilds them from
 * scratch when a player is loaded or read.
 */
#include "skins/skin_wardrobe.h"

#include <algorithm>

#include "console/shell_parser.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Torvane::Game::PBSkinAttributeConfig;

void AddAttribute(UserModel& model, const PBSkinAttributeConfig& skin) {
    // Adds up by class and attribute: two skins of one class that give 5 and 7 of the same
    // attribute make 12. Calling it twice for one skin would count it twice.
    model.SkinAttr[skin.skinpartclassid()][skin.skinattributeid()] += skin.skinattributevalue();
}

}  // namespace

void SkinWardrobe::ObtainSkin(const std::vector<int32_t>& skinIds) {
    // When nothing was new, nothing is saved.
    if (!AddSkins(model(), skinIds)) return;
    const SaveScope scope(player().UserId());
    // The list and the marks are saved separately, as AddSkins may have changed both.
    SaveUserModelOnly(model());
    STORED_FLAGS.save(model());
}

bool SkinWardrobe::AddSkins(UserModel& user, const std::vector<int32_t>& skinIds) {
    // The list only grows in here, so comparing sizes is enough to tell whether something was
    // added.
    const size_t before = user.OwnedSkins.size();
    for (const int32_t id : skinIds) {
        const auto* skin = GetConfig<PBSkinAttributeConfig>(id);
        if (!skin) {
            engine::LogError("there is no skin " + std::to_string(id));
            continue;
        }
        // Also catches an id that stands twice in the same call, since the first one is in the
        // list by then.
        if (std::ranges::count(user.OwnedSkins, id)) continue;
        user.OwnedSkins.push_back(id);
        AddAttribute(user, *skin);
        // Marks go by class type, while the sums go by class id. A type is marked once, however
        // many skins come for it.
        auto& marks = user.flagModel.newSkinClassList;
        if (!std::ranges::count(marks, skin->skinpartclasstypeid()))
            marks.push_back(skin->skinpartclasstypeid());
    }
    std::ranges::sort(user.OwnedSkins);
    return user.OwnedSkins.size() > before;
}

bool SkinWardrobe::IsOwnedSkin(int32_t skinId) const {
    return std::ranges::count(model().OwnedSkins, skinId) > 0;
}

bool SkinWardrobe::IsOwnedSkin(const std::string& skinId) const {
    // Text that isn't a number counts as not owned.
    const auto id = engine::ReadNumber<int32_t>(skinId);
    return id && IsOwnedSkin(*id);
}

std::string SkinWardrobe::GetSkinIconAssetName(int32_t skinId) {
    const auto* skin = GetConfig<PBSkinAttributeConfig>(skinId);
    return skin ? skin->skiniconresourcename() : "";
}

void SkinWardrobe::RefreshSkinAttributeCache(UserModel& model) {
    // Without this, a second call would add the values to the old sums.
    model.SkinAttr.clear();
    // An owned id that is no longer in the table adds nothing but stays in the list.
    for (const int32_t id : model.OwnedSkins)
        if (const auto* skin = GetConfig<PBSkinAttributeConfig>(id)) AddAttribute(model, *skin);
}

static const ConsoleCommand s_skin("skin", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    // The command does nothing while no player is there, since the wardrobe belongs to one.
    if (AppState::CurrentUserContext()) player<SkinWardrobe>().ObtainSkin({arguments.wholeNumbers.at("id")});
});

}  // namespace game
