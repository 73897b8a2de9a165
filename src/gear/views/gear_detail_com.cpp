/*
 * Shows everything about one piece of gear in an alert. The GenDetailComModel variants build the
 * model for a piece in the bag, one on a hero or a mere sample, and OpenGearDetailAlert sizes the
 * window from it with GetHeight. UpdateContents then fills header, values and set from that same
 * model, and runs again after a lock click. The conditions in GetHeight and ShowInfo have to
 * agree, or the window no longer fits what it shows. At the end, a door and an item touch open the
 * alert from elsewhere.
 */
#include "gear/views/gear_detail_com.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "app/color_util.h"
#include "app/identifies.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_texts.h"
#include "gear/gear_upgrades.h"
#include "gear/views/gear_sell_box.h"
#include "gear/views/quality_property_line.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "home/door.h"
#include "player/dialogs.h"
#include "player/user_texts.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/item_touch.h"
#include "ui/tabs/tab_bar.h"
#include "ui/tips/tiny_tips_page.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Torvane::Game::PBGearAttributeConfig;
using Torvane::Game::PBGearConfig;
using Torvane::Game::PBGearSetConfig;

// HEADER, INFO and SUIT end in a slash because part names are appended to them; TABS and
// SELL_BUTTON are whole paths.
constexpr const char *HEADER = "info_header_com/", *INFO = "info_tab_com/Contents/content_1/info_com/",
                     *SUIT = "info_tab_com/Contents/content_2/suit_com/", *TABS = "info_tab_com",
                     *SELL_BUTTON = "info_tab_com/Contents/content_1/sell";
// The places that ShowSet fills: suit_0 to suit_5 and effect_0 to effect_2. Further entries of a
// set's config aren't shown.
constexpr int MEMBERS = 6, EFFECTS = 3;
// Both are used twice, for the window in GetHeight and for the layout in ShowInfo or ShowSet, so
// the two stay in step.
constexpr float TABS_HEIGHT = 108, LINE_HEIGHT = 46;
// What the alert needs besides its values, and what its other parts need with the room around them.
constexpr float FRAME_HEIGHT = 350, STORY_HEIGHT = 130, HINT_HEIGHT = 120, SELL_HEIGHT = 124,
                SET_HEIGHT = 564, SPACE = 20;

// True only for a sample whose config asks for it. Once somebody has the piece, its values are
// shown whatever the config says.
bool HidesValues(const GearDetailComModel& shown) {
    const auto* config = GetConfig<PBGearConfig>(shown.gearModel->Id);
    return !shown.gearOwner && config && config->hiddenattribute() == 1;
}
bool HasStory(const GearModel& gear) {
    const auto* config = GetConfig<PBGearConfig>(gear.Id);
    return config && config->gearstory() == 1;
}

// The frame around what a piece does beyond its numbers. One effect may take two lines.
float GetEffectsHeight(const GearModel& gear) {
    // One effect takes 92, three take 92 + 2 * 42 = 176. There must be at least one, as size() is
    // unsigned and 0 - 1 would wrap round; both callers ask CheckHasSpecialEffect first.
    constexpr float FIRST = 92, FURTHER = 42;
    return FIRST + FURTHER * float(gear.GetSpecialAttributeConfigs().size() - 1);
}

// A simple sword has little to tell.
float GetHeight(const GearDetailComModel& shown) {
    const GearModel& gear = *shown.gearModel;
    const bool isHidden = HidesValues(shown);
    // Hidden values give way to one hint of fixed height, and the effects are left out along with
    // them.
    float height = isHidden ? HINT_HEIGHT : LINE_HEIGHT * float(ListValues(gear).size());
    if (!isHidden && gear.CheckHasSpecialEffect()) height += GetEffectsHeight(gear) + SPACE;
    if (HasStory(gear)) height += STORY_HEIGHT;
    // The lock isn't asked about here, though it hides the sell button: the player may unlock the
    // piece while the window is open, and the height is set only at opening.
    if (shown.gearOwner && !shown.heroOwner) height += SELL_HEIGHT;
    // Values and set lie on two tabs in the same room, so the taller one counts. A bag piece with
    // four values, no effect and no story needs 4 * 46 + 124 = 308. Alone that makes 350 + 308 =
    // 658, as part of a set 350 + 564 + 108 = 1022.
    return FRAME_HEIGHT + (gear.IsPartOfSet() ? std::max(height, SET_HEIGHT) + TABS_HEIGHT : height);
}

std::string DescribeEffects(const GearModel& gear) {
    std::vector<std::string> effects;
    for (const auto* special : gear.GetSpecialAttributeConfigs())
        effects.push_back(UserTexts::GetSuitSpecialEffectName(special->gearattributeid()));
    return fmt::format("{}", fmt::join(effects, "\n"));
}

// Empty text stays empty instead of becoming a pair of bare colour tags.
std::string Highlight(bool isActive, const std::string& text) {
    return text.empty() ? ""
                        : fmt::format("<color={}>{}</color>", isActive ? "#7bce21ff" : "#9a9affff", text);
}

}  // namespace

// -------------------------------------------------------------------------------------------------- opening

GearDetailCom::Model GearDetailCom::GenDetailComModel(std::shared_ptr<GearModel> gear) {
    auto model = std::make_shared<GearDetailComModel>();
    // This has to come before the next line, which moves gear away and leaves the pointer empty.
    model->GearMaxLevel = player<GearUpgrades>().GetGearLevelLimit(gear->GearStarLevel);
    model->gearModel = std::move(gear);
    model->gearOwner = true;
    return model;
}

GearDetailCom::Model GearDetailCom::GenDetailComModel(std::shared_ptr<GearModel> gear, const HeroModel& hero,
                                                      bool socialPlayer) {
    // Starts from the bag's model, so gearOwner is already true. After the move gear is empty,
    // which is why the lines below go through model->gearModel.
    Model model = GenDetailComModel(std::move(gear));
    model->heroOwner = true;
    model->socialOwner = socialPlayer;
    model->heroId = hero.id;
    if (model->gearModel->IsPartOfSet())
        model->wornSetIds = hero.Gears.GetAllSuitGearIds(model->gearModel->SetId);
    return model;
}

GearDetailCom::Model GearDetailCom::GenDetailComModel(int32_t gearId, bool isAtMaxLevel) {
    if (!GetConfig<PBGearConfig>(gearId)) return nullptr;
    Model model = GenDetailComModel(std::make_shared<GearModel>(gearId, ""));
    // Takes back what the bag's version set. Nobody has this sample, so there is no lock and no
    // sale, and HidesValues may apply.
    model->gearOwner = false;
    model->gearModel->GearLevel = isAtMaxLevel ? model->GearMaxLevel : 1;
    return model;
}

void GearDetailCom::OpenGearDetailAlert(const Model& model, bool isOverlay) {
    // The version for a mere id returns nullptr when there is no such gear, and the item touch
    // below passes that on unchecked.
    if (!model) return;
    AlertPageModel alert{.title = GetText("equipment.detail.info"), .range = {0, 0, 690, GetHeight(*model)}};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "GearDetailAlertCom";
    alert.model = model;
    alert.ignoreReloadTitle = true;
    BaseAlert::ShowAlert(alert, isOverlay);
}

// ---------------------------------------------------------------------------------------------------- hooks

void GearDetailCom::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&GearDetailCom::OnSold>(MessageType::View_GearSellCompleted);
    BindClick("info_header_com/lock", [this] { OnLockClicked(); });
    BindClick(SELL_BUTTON, [this] { OnSellClicked(); });
}

void GearDetailCom::OnStart() {
    const auto shown = GetModel<GearDetailComModel>();
    if (auto* tabs = FindPart<TabBarViewController>(TABS); tabs && tabs->tabBar())
        tabs->tabBar()->Choose(shown && shown->opensSet ? 1 : 0);
}

// --------------------------------------------------------------------------------------------- what is seen

void GearDetailCom::UpdateContents() {
    const auto shown = GetModel<GearDetailComModel>();
    if (!shown || !shown->gearModel) return;
    ShowHeader(*shown);
    ShowInfo(*shown);
    ShowSet(*shown);
}

void GearDetailCom::ShowHeader(const GearDetailComModel& shown) {
    const GearModel& gear = *shown.gearModel;
    const std::string header = HEADER;
    if (auto* icon = FindPart<ItemStarIconWithBackgroundView>("info_header_com/icon")) {
        // UpdateContents can run many times on one alert, but the icon gets its measures only the
        // first time.
        if (!icon->IsInited()) icon->Init({122, 122, 24, 24, 5, 11});
        icon->UpdateContents(ItemIcons::GenerateItemStarIcon_Gear(gear.Id, gear.GearStarLevel));
    }
    SetText(header + "gear_name", GearTexts::GetGearName(gear.Id));
    SetText(header + "gear_quality", GearTexts::GetGearQualityText(gear.QualityLevel));
    for (const char* part : {"gear_name", "gear_quality"})
        if (auto* text = GetNode().Find<engine::Text>(header + part))
            text->SetColor(ColorUtil::HexColor(GearTexts::GetGearNameColor(gear.QualityLevel)));
    SetText(header + "gear_level", fmt::format("+{}/{}", gear.GearLevel, shown.GearMaxLevel));

    const auto* classType = GetConfig<Torvane::Game::PBClassTypeConfig>(gear.AllowedClass);
    SetText(header + "gear_class/feild/Text", UserTexts::GetClassTypeName(gear.AllowedClass));
    auto* ground = FindPart<engine::Image>("info_header_com/gear_class/bg");
    // Without a config for the class both pictures stay as they are; the class name above is set
    // regardless.
    if (ground && classType)
        ground->SetSprite(IconLookups::GetClassIconButtonBackSprite(classType->classiconbackground()));
    auto* classIcon = FindPart<engine::Image>("info_header_com/gear_class/bg/icon");
    if (classIcon && classType)
        classIcon->SetSprite(IconLookups::GetClassIconSprite(classType->classtypeiconid()));

    // Gear on one of the player's own heroes can be locked too; a sample or another player's gear
    // can't.
    ShowPart(header + "lock", shown.gearOwner && !shown.socialOwner);
    if (auto* icon = FindPart<engine::Image>("info_header_com/lock/icon"))
        icon->SetSprite(SpriteCache::GetButtonIconSprite(gear.LockStatus ? ViewItemType::Gear_Lock_State
                                                                         : ViewItemType::Gear_Unlock_State));
}

void GearDetailCom::ShowInfo(const GearDetailComModel& shown) {
    const GearModel& gear = *shown.gearModel;
    const std::string info = INFO;
    const bool isHidden = HidesValues(shown);
    ShowPart(info + "properties", !isHidden);
    ShowPart(info + "empty", isHidden);
    // Qualities 2 and 4 have hints of their own, such as gear.randomProperty.desc_2; the others
    // share the one without a number.
    const bool hasOwnHint = gear.QualityLevel == 2 || gear.QualityLevel == 4;
    SetText(info + "empty",
            GetText("gear.randomProperty.desc" + (hasOwnHint ? fmt::format("_{}", gear.QualityLevel) : "")));
    // When values are hidden, lines is null and the list is neither sized nor filled. Otherwise it
    // grows with its cells: five values make 5 * 46 = 230.
    if (engine::Node* lines = isHidden ? nullptr : GetNode().Find(info + "properties")) {
        const auto values = ListValues(gear);
        lines->SetSize({lines->GetWidth(), LINE_HEIGHT * float(values.size())});
        ShowCells<QualityPropertyLine>(*lines, "QualityPropertyLine", values);
    }

    engine::Node* effects = GetNode().Find(info + "effect");
    if (effects) effects->SetActive(!isHidden && gear.CheckHasSpecialEffect());
    if (effects && effects->IsActive()) {
        effects->SetSize({effects->GetWidth(), GetEffectsHeight(gear)});
        SetText(info + "effect/Text", DescribeEffects(gear));
    }
    ShowPart(info + "story", HasStory(gear));
    if (HasStory(gear)) SetText(info + "story/Text", GetText(fmt::format("gear_story_{}", gear.Id)));
    // Unlike the height, this does follow the lock, so the button comes and goes with each change
    // of it.
    ShowPart(SELL_BUTTON, shown.gearOwner && !shown.heroOwner && !gear.LockStatus);
}

void GearDetailCom::ShowSet(const GearDetailComModel& shown) {
    const auto* set = GetConfig<PBGearSetConfig>(shown.gearModel->SetId);
    ShowPart("info_tab_com/TabBar", set != nullptr);
    if (engine::Node* contents = GetNode().Find("info_tab_com/Contents"))
        contents->SetOffsets({0, set ? TABS_HEIGHT : 0}, {0, 0});
    if (!set) return;
    const std::string suit = SUIT;
    SetText(suit + "title", GearTexts::GetSuitName(set->gearsetid()));
    // All six places are visited even for a smaller set, so that spare ones are hidden; id 0 marks
    // them. For gear in the bag and for samples wornSetIds is empty, and no member is highlighted.
    for (int i = 0; i < MEMBERS; ++i) {
        const int32_t id = i < set->gearids_size() ? set->gearids(i).value() : 0;
        const bool isWorn = std::ranges::find(shown.wornSetIds, id) != shown.wornSetIds.end();
        const std::string member = fmt::format("{}members/suit_{}", suit, i);
        ShowPart(member, id != 0);
        SetText(member + "/name", Highlight(isWorn, id ? GearTexts::GetGearName(id) : ""));
        if (auto* icon = FindPart<engine::Image>(member + "/icon"))
            icon->SetSprite(GearTexts::GetGearIcon(id));
    }
    // How many worn pieces an effect needs is looked up by the effect's key, not by its place in
    // the list.
    const Column needed(set->activenums());
    for (int i = 0; i < EFFECTS; ++i) {
        const bool isThere = i < set->gearattributeids_size();
        const auto* attribute =
            isThere ? GetConfig<PBGearAttributeConfig>(set->gearattributeids(i).value()) : nullptr;
        const int32_t pieces = isThere ? needed.Get(set->gearattributeids(i).key()) : 0;
        // With four pieces worn, an effect that needs three is highlighted and one that needs six
        // isn't. Places without an effect are emptied.
        SetText(fmt::format("{}effects/effect_{}", suit, i),
                attribute ? Highlight(int32_t(shown.wornSetIds.size()) >= pieces,
                                      GearTexts::DescribeSetEffect(*attribute, pieces))
                          : "");
    }
}

// ------------------------------------------------------------------------------------ what the player does

void GearDetailCom::OnLockClicked() {
    const auto shown = GetModel<GearDetailComModel>();
    if (!shown || !shown->gearOwner || shown->socialOwner) return;
    player<GearController>().ChangeGearLockState(*shown->gearModel,
                                                 player<HeroController>().GetHeroModelByUUID(shown->heroId));
    // LockStatus is read after the change, so the tip names the state the piece has by then.
    TinyTipsPage::ShowTips(
        GetText(shown->gearModel->LockStatus ? "gear.tips.lockSuccess" : "gear.tips.unlockSuccess"));
    UpdateContents();
}

void GearDetailCom::OnSellClicked() {
    const auto shown = GetModel<GearDetailComModel>();
    if (!shown) return;
    if (shown->gearModel->LockStatus) return ShowTips("gear.tips.canNotSellLock");
    // The window stays open behind the box and closes in OnSold, so a cancelled sale leaves it as
    // it was.
    GearSellBox::OpenAlert({shown->gearModel->InstanceID});
}

void GearDetailCom::OnSold(Message&) { BaseAlert::CloseAlert(); }

static const Door s_gearDetailComDoor(Place::GearDetail, [](const ItemMap& params) {
    const auto gear = params.Get<std::shared_ptr<GearModel>>(Identifies::GEAR_MODEL_LIST);
    const HeroModel* hero =
        player<HeroController>().GetHeroModelByUUID(params.Get<std::string>(Identifies::GEAR_OWNED_ID));
    if (!gear) return;
    // If the id leads to a hero, the piece is shown as worn by him, otherwise as one from the bag.
    // Both versions always return a model, so opensSet can be set without a check.
    const auto model =
        hero ? GearDetailCom::GenDetailComModel(gear, *hero, false) : GearDetailCom::GenDetailComModel(gear);
    model->opensSet = params.Get<bool>(GearDetailCom::OPENS_SET);
    GearDetailCom::OpenGearDetailAlert(model, false);
});
// A touched item is known only by its id, so what opens is a sample at level 1, laid over the
// current alert.
static const ItemTouch s_touch(ItemTouch::Model::ItemType::Gear,
                               {.click = [](const ItemTouch::Model& item, engine::PointerEvent&) {
                                   GearDetailCom::OpenGearDetailAlert(
                                       GearDetailCom::GenDetailComModel(item.id), true);
                               }});
static const engine::RegisterComponent s_gearDetailCom =
    engine::ComponentFields<GearDetailCom>("GearDetailCom");

}  // namespace game
