/*
 * Builds a team's places as square icons, paints them by the state of their slots, and reports
 * taps by slot number. Init of either view calls AddIcon for each place, and the order of these
 * calls gives the slot numbers. From then on UpdateContents only repaints: GetModel turns a slot's
 * status into a picture, an inset and a price, and asks the derived view for the face of whoever
 * stands there.
 */
#include "battle/views/formation_edit_view.h"

#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "pets/pet_controller.h"
#include "pets/pet_formation_model.h"
#include "pets/pet_model.h"
#include "player/currency_type.h"
#include "proto/pets_config.pb.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

using engine::Vec2;
using Status = FormationEditViewModel::SlotStatus;

constexpr float FACE_INSET = 9, SIGN_INSET = 20, CURRENCY_INSET = 33;
constexpr float SELECTED_BORDER = -20;  // reaches over the place

engine::SpriteRef Find(ViewItemType type) { return SpriteCache::GetButtonIconSprite(type); }

}  // namespace

// ----------------------------------------------------------------------------------------------- one place

void FormationIconView::Init(float side) {
    // Has to run before UpdateContents, which uses the images and buttons made here without asking
    // whether they exist.
    constexpr float REMOVE_SHARE = 0.31f, PRICE_SHARE = 0.31f;
    m_side = side;
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({side, side});
    auto* touched = node.GetOrAdd<engine::Image>();
    touched->SetColor({0, 0, 0, 0});
    m_actionButton = node.GetOrAdd<ButtonCom>();

    AddIconImage(node, "bg", {.size = {side - 4, side - 4}})->SetSprite(Find(ViewItemType::Slot_Lock_BG));
    m_border = AddIconImage(node, "border", {.size = {side, side}});
    m_icon = AddIconImage(node, "icon", {.size = {side, side}});
    m_actionButton->SetTarget(m_icon);
    // With a side of 100 the line is 31 high and sits at -34.5. Counted from the middle it ends at
    // -50, the lower edge of the place.
    const float line = PRICE_SHARE * side;
    m_price = AddIconText(node, "countText", {.size = {side, line}, .position = {0, (line - side) / 2}}, 24,
                          engine::TextAlignment::MiddleCenter);

    const Vec2 corner{1, 1}, size{REMOVE_SHARE * side, REMOVE_SHARE * side};
    engine::Image* remove = AddIconImage(node, "remove_btn", AtCorner(corner, {0, 0}, size));
    remove->SetSprite(Find(ViewItemType::Slot_Remove));
    remove->SetTouchTarget(true);
    m_removeButton = remove->GetNode().Add<ButtonCom>();
}

// The inset is taken off at both sides: with a side of 100, an inset of 9 leaves 82, and -20 makes
// 140.
void FormationIconView::Resize(engine::Image& image, float inset) const {
    image.GetNode().SetSize({m_side - 2 * inset, m_side - 2 * inset});
}

void FormationIconView::UpdateContents(const Model& model) {
    m_icon->GetNode().SetActive(bool(model.icon));
    m_icon->SetSprite(model.icon);
    Resize(*m_icon, model.iconInset);
    m_border->SetSprite(
        Find(model.isSelected ? ViewItemType::Slot_Select_Border : ViewItemType::Frame_IconHero));
    Resize(*m_border, model.isSelected ? SELECTED_BORDER : 0);
    m_price->GetNode().SetActive(model.price > 0);
    m_price->SetText(model.price.ToString());
    m_removeButton->GetNode().SetActive(model.canLeave);
}

// --------------------------------------------------------------------------------------------- all of them

engine::Node& FormationEditView::AddIcon(float side) {
    const int slot = int(m_icons.size());
    auto& icon = ShowChild<FormationIconView>(GetNode(), fmt::format("icon_{}", slot));
    icon.Init(side);
    // The slot is captured by value, and the callback is looked up only at the click, so it may be
    // set or replaced after the icon was made.
    icon.GetActionButton().GetOnClick().Add([this, slot] {
        if (onActionButtonClick) onActionButtonClick(slot);
    });
    icon.GetRemoveButton().GetOnClick().Add([this, slot] {
        if (onRemoveButtonClick) onRemoveButtonClick(slot);
    });
    m_icons.push_back(engine::Ref(&icon));
    return icon.GetNode();
}

void FormationEditView::UpdateContents(const FormationEditViewModel& team, bool showRemove) {
    for (int slot = 0; slot < int(m_icons.size()); ++slot) {
        FormationIconView::Model shown = GetModel(team, slot);
        // showRemove can only take the button away; an empty or locked place does not get one by
        // it.
        shown.canLeave = shown.canLeave && showRemove;
        if (m_icons[size_t(slot)]) m_icons[size_t(slot)]->UpdateContents(shown);
    }
}

FormationIconView::Model FormationEditView::GetModel(const FormationEditViewModel& team, int slot) const {
    // This inset suits the signs for adding and locking; a face or the gem replaces it below. A
    // status that matches none of the cases leaves the place without a picture.
    FormationIconView::Model model{.iconInset = SIGN_INSET, .isSelected = team.IsSelected(slot)};
    const Status status = team.GetSlotStatus(slot);
    if (status == Status::Addable) model.icon = Find(ViewItemType::Slot_Add);
    if (status == Status::Locked) model.icon = Find(ViewItemType::Slot_Lock);
    if (status == Status::NeedPurchase) {
        // Places are bought one after the other.
        const bool isNext = slot == team.FindSlot(Status::NeedPurchase);
        // Suppose slots 3 and 4 are for sale and FindSlot names 3: that one shows the gem and its
        // price, while 4 gets the lock. If no model is found for slot 3, the gem stands without a
        // price.
        const auto place =
            isNext ? player<PetController>().GetPetFormationModel(slot, team.battleType) : nullptr;
        model.icon = isNext ? SpriteCache::GetCurrencyIconSprite(int(CurrencyType::GEM))
                            : Find(ViewItemType::Slot_Lock);
        if (isNext) model.iconInset = CURRENCY_INSET;
        if (place) model.price = place->GetPurchasePrice();
    }
    if (status == Status::Removable) {
        // GetFace may find nothing; the icon is then hidden, but the place still counts as one
        // that can be cleared.
        model.icon = GetFace(team.GetFormation()[slot]);
        model.iconInset = FACE_INSET;
        model.canLeave = true;
    }
    return model;
}

void PVEHeroFormationEditView::Init(float width, float height, const FormationEditViewModel& team) {
    constexpr int ROWS = 3;
    constexpr float GAP = 16;
    GetNode().SetSize({width, height});
    // A height of 332 leaves 300 for three rows after two gaps of 16, so each side is 100.
    const float side = (height - GAP * (ROWS - 1)) / ROWS;
    for (int slot = 0; slot < team.GetFormation().Capacity(); ++slot) {
        engine::Node& icon = AddIcon(side);
        // Slots 0 to 2 fill the right column from the top, 3 to 5 the left one. With a side of
        // 100, slot 4 hangs at the left, at -116.
        const Vec2 corner{slot < ROWS ? 1.f : 0.f, 1};
        icon.SetAnchors(corner, corner);
        icon.SetPivot(corner);
        icon.SetAnchoredPosition({0, -(side + GAP) * float(slot < ROWS ? slot : slot - ROWS)});
    }
    UpdateContents(team);
}

engine::SpriteRef PVEHeroFormationEditView::GetFace(const std::string& heroId) const {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    return hero ? IconLookups::GetHeroAvata(hero->photograph()) : nullptr;
}

void PetFormationEditView::Init(float side, int capacity) {
    // Where the icons stand is left open here, and they show nothing of a team until
    // UpdateContents is called.
    for (int slot = 0; slot < capacity; ++slot) AddIcon(side);
}

engine::SpriteRef PetFormationEditView::GetFace(const std::string& petId) const {
    const auto pet = player<PetController>().GetPetModelByUUID(petId);
    return pet && pet->Config() ? IconLookups::GetPetImageByAvatarName(pet->Config()->petavatarresourcename())
                                : nullptr;
}

static const engine::RegisterComponent s_pVEHeroFormationEditView =
    engine::ComponentFields<PVEHeroFormationEditView>("PVEHeroFormationEditView");
static const engine::RegisterComponent s_petFormationEditView =
    engine::ComponentFields<PetFormationEditView>("PetFormationEditView");

}  // namespace game
