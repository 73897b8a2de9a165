/*
 * Fills one reusable cell of a shop list with an offer and wires the button that buys it.
 * UpdateContent is the way in: it tells empty, sold out, locked and buyable offers apart, then has
 * the name, icon, class line and button filled in that order. The helpers before it look up names,
 * icons and class rows by the kind of goods. As a cell is filled again for other offers, a pass
 * has to hide, replace or clear what the last one left. ShowBought is handed to the purchase as
 * its callback and doesn't touch the cell.
 */
#include "store/views/store_item_cell_view.h"

#include <algorithm>

#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gear/gear_texts.h"
#include "pets/pet_texts.h"
#include "player/dialogs.h"
#include "player/reward.h"
#include "player/user_context.h"
#include "player/user_texts.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "rewards/views/open_reward_page.h"
#include "storage/config_access.h"
#include "store/offer_names.h"
#include "store/store_purchases.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/tips/held_tip.h"

namespace game {
namespace {

using namespace Torvane::Game;

// The icon's side at scale 1, and the bounds of the scale that PlaceIcon may give it.
constexpr float OFFER_SIZE = 130, SMALLEST_ICON = 0.92f, LARGEST_OFFER = 1.35f;
// What lies above and below the icon in a cell, and the line between: a class, or how often it can be bought.
constexpr float HEAD = 72, FOOT = 106, LINE = 38, STARS = 16;
// A longer class name doesn't widen its bar any further, so the bar stays inside the cell's line.
constexpr float LONGEST_CLASS = 140;
constexpr const char *CAN_PAY = "FFFFFFFF", *CANT_PAY = "EE6E24FF";

// Boxes are asked for first, since their own name goes before that of the goods they are listed
// under. Heroes and boxes keep the plain name; what has no colour of its own gets a fixed one.
std::string GetName(const StoreItemModel& offer) {
    if (GetBoxTexts(offer)) return GetOfferName(offer);
    switch (FindOfferKind(offer.Type()).goods) {
        case Goods::Hero:
            return GetOfferName(offer);
        case Goods::Gear:
            return GearTexts::GetGearNameWithColor(offer.itemID);
        case Goods::PetFragment:
            return PetTexts::GetPetNameWithColor(offer.itemID);
        default:
            return fmt::format("<color=#a9a9ff>{}</color>", GetOfferName(offer));
    }
}

ItemIcons::Model GetIcon(const StoreItemModel& offer) {
    switch (FindOfferKind(offer.Type()).goods) {
        case Goods::Hero:
            return ItemIcons::GenerateItemStarIcon_Hero(offer.itemID);
        case Goods::Gear:
            return ItemIcons::GenerateItemStarIcon_Gear(offer.itemID);
        case Goods::PetFragment:
            return ItemIcons::GenerateItemStarIcon_PetFragment(offer.itemID, offer.commondityNum);
        default:
            return ItemIcons::GenerateItemStarIcon_Currency(offer.itemID, offer.commondityNum);
    }
}

// Gear names its class type directly, a hero only by way of his class. A missing row anywhere in
// the chain gives null, as do goods that are neither.
const PBClassTypeConfig* FindClassType(const StoreItemModel& offer) {
    const Goods goods = FindOfferKind(offer.Type()).goods;
    if (goods == Goods::Gear) {
        const auto* gear = GetConfig<PBGearConfig>(offer.itemID);
        return gear ? GetConfig<PBClassTypeConfig>(gear->gearclasstypeid()) : nullptr;
    }
    const auto* hero = goods == Goods::Hero ? GetConfig<PBHeroConfig>(offer.itemID) : nullptr;
    const auto* heroClass = hero ? GetConfig<PBClassConfig>(hero->classid()) : nullptr;
    return heroClass ? GetConfig<PBClassTypeConfig>(heroClass->classtypeid()) : nullptr;
}

}  // namespace

void StoreItemCellView::UpdateContent(const StoreItemModel& offer, const std::optional<Limit>& limit) {
    const bool isEmpty = FindOfferKind(offer.Type()).shop == Shop::None;
    // A sold out offer hides its face but keeps its button, which then says why nothing can be
    // bought. An empty cell loses the button too.
    ShowPart("locked", isEmpty || offer.soldout);
    ShowPart("unlock", !isEmpty && !offer.soldout);
    ShowPart("button", !isEmpty);
    if (isEmpty) return;
    ShowFace(offer);
    // ShowClass has to stand first: it also fills or hides the class bar, and with a limit on the
    // left the || would skip it and leave the bar of an earlier offer.
    PlaceIcon(ShowClass(offer) || limit);
    // A limit does one of two things: with a condition it locks the offer and shows the reason,
    // without one it only shows the count, such as "2 / 5".
    const bool isLocked = limit && !limit->condition.empty();
    ShowPart("unlock/border", isLocked || offer.owned);
    SetText("unlock/desc", isLocked ? limit->condition : "");
    SetText("unlock/times",
            limit && !isLocked ? fmt::format("{} / {}", offer.purchaseTimes, limit->purchaseLimit) : "");
    ShowButton(offer, isLocked);
}

void StoreItemCellView::ShowFace(const StoreItemModel& offer) {
    SetText("unlock/name", GetName(offer));
    ShowPart("unlock/flag", offer.sellPercentage > 0);
    // The percentage is a factor, of which the part beyond 1 is shown: 1.5 becomes "50%".
    if (offer.sellPercentage > 0)
        SetText("unlock/flag/Text", fmt::format("{:.0f}%", (offer.sellPercentage - 1) * 100));
    ShowPart("unlock/info", GetBoxTexts(offer) != nullptr);
    if (GetBoxTexts(offer)) return ShowBox(offer);
    // Details on touch are left out for offers that are sold out or already owned.
    ShowIcon(GetIcon(offer), !offer.soldout && !offer.owned);
}

// Who can fight like that, or wear it. False for everything else.
bool StoreItemCellView::ShowClass(const StoreItemModel& offer) {
    const auto* type = GetBoxTexts(offer) ? nullptr : FindClassType(offer);
    ShowPart("unlock/bar", type != nullptr);
    if (!type) return false;
    if (auto* name = GetNode().Find<engine::Text>("unlock/bar/classname/Text")) {
        name->SetText(UserTexts::GetClassTypeName(type->classtypeid()));
        name->GetNode().GetParent()->SetSize(engine::Axis::Horizontal,
                                             std::min(name->GetPreferredWidth() + 2, LONGEST_CLASS));
    }
    if (auto* icon = GetNode().Find<engine::Image>("unlock/bar/classify/icon"))
        icon->SetSprite(IconLookups::GetClassIconSprite(type->classtypeiconid()));
    if (auto* ground = GetNode().Find<engine::Image>("unlock/bar/classify"))
        ground->SetSprite(IconLookups::GetClassIconButtonBackSprite(type->classiconbackground()));
    return true;
}

// In the middle of what the name, the class and the button leave, and larger where there is much room.
void StoreItemCellView::PlaceIcon(bool hasLine) {
    const float foot = FOOT + (hasLine ? LINE : 0);
    // In a cell 340 high without a line, 340 - 72 - 106 - 16 leaves 146, a scale of about 1.12.
    // With a line only 108 is left, which would be 0.83 and is raised to 0.92.
    const float room = GetNode().GetHeight() - HEAD - foot - STARS;
    for (const char* part : {"unlock/icon", "unlock/info"})
        if (engine::Node* node = GetNode().Find(part)) {
            node->SetScale(std::clamp(room / OFFER_SIZE, SMALLEST_ICON, LARGEST_OFFER));
            // Half the difference between what lies below and above moves the icon off the centre:
            // 25 without a line, 44 with one.
            node->SetAnchoredPosition({0, (foot - HEAD + STARS) / 2});
        }
}

void StoreItemCellView::ShowIcon(const ItemIcons::Model& model, bool tellsDetails) {
    auto* icon = GetNode().Find<ItemStarIconWithBackgroundView>("unlock/icon");
    if (!icon) return;
    // Init runs once for each icon view; later offers in the same cell only change the contents.
    if (!icon->IsInited()) icon->Init({OFFER_SIZE, OFFER_SIZE, 22, 28, 4, 5});
    // The handlers of the offer shown before must go first, or an icon that tells no details would
    // still answer with the old ones.
    icon->onPointerClick = icon->onPointerDown = icon->onPointerUp = {};
    icon->UpdateContents(model);
    if (tellsDetails) ItemStarIconWithBackgroundView::InteractiveEvent(model, *icon);
}

// Only for offers with box texts: a null from GetBoxTexts couldn't be made into a string below.
// The amount and frame come from the usual icon model, and just the picture is exchanged for a
// chest.
void StoreItemCellView::ShowBox(const StoreItemModel& offer) {
    ItemIcons::Model box = GetIcon(offer);
    box.Icon = IconLookups::GetChestIconSprite(offer.Type() == StoreItemType::Gear_Glory ? 4 : 3);
    ShowIcon(box, false);
    const std::string texts = GetBoxTexts(offer);
    if (auto* info = GetNode().Find<ButtonCom>("unlock/info"))
        ShowTipWhileHeld(*info, texts + ".title", texts + ".desc");
}

void StoreItemCellView::ShowButton(const StoreItemModel& offer, bool isLocked) {
    auto* button = GetNode().Find<CommonButton>("button");
    if (!button) return;
    const bool canBeBought = offer.CanBeBought() && !isLocked;
    button->Init({.isAvailable = canBeBought, .isGreenBackgound = true});
    // Cleared before the early return, so that a cell which can't sell has no click left, and one
    // that can buys only its present offer.
    button->OnClick().RemoveAll();
    // The first reason that holds is shown: sold out before owned, and locked for whatever
    // remains.
    if (!canBeBought)
        return button->SetPrice(GetText(offer.soldout ? "shop.state.soldout"
                                        : offer.owned ? "shop.state.owned"
                                                      : "shop.state.lock"),
                                CAN_PAY);
    button->SetPrice(StorePurchases::GetPrice(offer), CAN_PAY, CANT_PAY);
    // The offer is captured by value, because the cell may show another one by the time the
    // purchase is answered.
    button->OnClick().Add([offer] {
        const auto show = [offer] { ShowBought(offer); };
        if (GetBoxTexts(offer))
            player<StorePurchases>().PurchaseGloryBox(offer, show);
        else
            player<StorePurchases>().PurchaseStoreItem(offer, show);
    });
}

// Gear bought singly, and all goods but heroes and pet fragments, end in the short tip.
void StoreItemCellView::ShowBought(const StoreItemModel& offer) {
    if (offer.Type() == StoreItemType::Gear_Glory) return;
    const Goods goods = FindOfferKind(offer.Type()).goods;
    if (goods == Goods::Hero)
        OpenRewardPage::OpenReward_Common(RewardTypeIdentifies::HERO_TYPE, offer.itemID, 1, nullptr);
    else if (goods == Goods::PetFragment)
        OpenRewardPage::OpenReward_PetFragment(offer.itemID, offer.commondityNum);
    else
        ShowTips("rpg.common.buySuccess.desc");
}

static const engine::RegisterComponent s_storeItemCellView =
    engine::ComponentFields<StoreItemCellView, CollectionReusableView>("StoreItemCellView");

}  // namespace game
