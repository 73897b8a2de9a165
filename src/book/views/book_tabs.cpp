#include "book/views/book_tabs.h"

#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

using Torvane::Game::PBClassTypeConfig;

constexpr int PET_CLASSES = 5;
// The chosen tab stands higher than the others.
constexpr float TAB_RISE = 24, ICON_HEIGHT = 54, CHOSEN_ICON_HEIGHT = 66;

void Add(std::vector<BookTabCellViewModel>& tabs, int32_t classId, engine::SpriteRef chosenGround,
         engine::SpriteRef ground, engine::SpriteRef icon) {
    BookTabCellViewModel tab{.index = int(tabs.size()), .selected = tabs.empty(), .classID = classId};
    tab.selectedClassBg = std::move(chosenGround);
    tab.bg = tab.selected ? tab.selectedClassBg : std::move(ground);
    tab.icon = std::move(icon);
    tabs.push_back(std::move(tab));
}

std::vector<BookTabCellViewModel> ListClassTabs(const char* iconForAll) {
    std::vector<BookTabCellViewModel> tabs;
    for (const PBClassTypeConfig& type : GetAllConfigs<PBClassTypeConfig>()) {
        const bool hasOwnIcon = type.classtypeid() != 0 || !iconForAll;
        Add(tabs, type.classtypeid(), IconLookups::GetClassIconButtonBackSprite(type.classiconbackground()),
            SpriteCache::GetButtonIconSprite(ViewItemType::Class_UnHit_BG),
            IconLookups::GetClassIconSprite(hasOwnIcon ? type.classtypeiconid() : iconForAll));
    }
    return tabs;
}

}  // namespace

std::vector<BookTabCellViewModel> ListHeroBookTabs() { return ListClassTabs(nullptr); }
std::vector<BookTabCellViewModel> ListGearBookTabs() { return ListClassTabs("class_icon_999"); }

std::vector<BookTabCellViewModel> ListPetBookTabs() {
    std::vector<BookTabCellViewModel> tabs;
    for (int32_t petClass = 0; petClass < PET_CLASSES; ++petClass) {
        const std::string name = std::to_string(petClass);
        Add(tabs, petClass, IconLookups::GetPetClassBackFrameImage(name),
            SpriteCache::GetSprite("btn_classify_cube"), IconLookups::GetPetClassImage(name));
    }
    return tabs;
}

void BookTabCellView::UpdateContent(const BookTabCellViewModel& model) {
    const auto show = [this](const char* part, const engine::SpriteRef& sprite, float height) {
        auto* image = GetNode().Find<engine::Image>(part);
        if (!image) return;
        image->SetSprite(sprite);
        image->GetNode().SetLocalPosition({0, height});
    };
    show("tabBg", SpriteCache::GetSprite(model.selected ? "btn_book_tag_02" : "btn_book_tag_01"),
         model.selected ? TAB_RISE : 0);
    show("classBg", model.bg, model.selected ? CHOSEN_ICON_HEIGHT : ICON_HEIGHT);
    if (auto* icon = GetNode().Find<engine::Image>("classBg/classIcon")) icon->SetSprite(model.icon);
    auto* button = GetNode().Get<ButtonCom>();
    if (!button) return;
    button->GetOnClick().RemoveAll();
    // By value: the cell shows another model while the tab is being chosen.
    button->GetOnClick().Add([choose = model.clickedAction, index = model.index] {
        if (choose) choose(index);
    });
}

static const engine::RegisterComponent s_bookTabCellView =
    engine::ComponentFields<BookTabCellView>("BookTabCellView");

}  // namespace game
