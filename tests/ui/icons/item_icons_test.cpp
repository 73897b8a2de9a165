/*
 * Checks how rewards and items become icons: which background, frame, picture, stars and amount
 * each kind gets, and what a touch on them does. The usual path runs from a config row or reward
 * entry through ItemIcons or a layout model into a view, whose child nodes the tests then look up
 * by path. The fixture supplies the config tables as text and a page to hang views on. Views are
 * updated several times in one test on purpose, since parts from earlier content must be switched
 * off again.
 */
#include "assets/item_icons.h"

#include "engine/input/pointer.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "proto/runes_config.pb.h"
#include "proto/wallet_records.pb.h"
#include "runes/views/rune_icon.h"
#include "storage/config_access.h"
#include "tests/assets/packed_sprites_fixture.h"
#include "tests/scripted_tables.h"
#include "ui/icons/currency_items.h"
#include "ui/icons/icons_view.h"
#include "ui/icons/item_icon_view.h"
#include "ui/icons/items_layout_view.h"
#include "ui/icons/level_star_icon_with_background_view.h"
#include "ui/icons/sold_item_with_backgroud_view.h"
#include "ui/icons/star_row.h"

namespace game {
namespace {

using engine::Image;
using engine::Node;
using engine::Vec2;
using ItemType = ItemStarIconWithBackgroundViewModel::ItemType;
using namespace Torvane::Game;

class ItemIconsTest : public PackedSpritesTest {
  protected:
    void SetUp() override {
        PackedSpritesTest::SetUp();
        page = Node::Create("page");
        page->GiveRect();
    }

    template <class T>
    T& MakeView(const char* name = "view") {
        Node* node = page->CreateChild(name);
        return *node->Add<T>();
    }
    // Gives "" both for a missing image and for an image without a sprite, so a comparison with a
    // name fails instead of crashing.
    static std::string SpriteOf(const Node& node, const char* path) {
        const auto* image = node.Find<Image>(path);
        return image && image->GetSprite() ? image->GetSprite()->name : "";
    }
    static std::string TextOf(const Node& node, const char* path) {
        const auto* text = node.Find<engine::Text>(path);
        return text && text->GetNode().IsActive() ? text->GetText() : "(hidden)";
    }
    // -1 for an icon that shows no row of stars.
    static int StarsOf(const Node& node) {
        const auto* row = node.Find<StarRow>("stars");
        return row && row->GetNode().IsActive() ? row->GetCount() : -1;
    }
    // Names come in child order and inactive children are left out, so leftovers of earlier
    // content do not count as long as they are switched off.
    static std::vector<std::string> ActiveChildrenOf(const Node& node) {
        std::vector<std::string> names;
        for (const auto& child : node.GetChildren())
            if (child->IsActive()) names.push_back(child->GetName());
        return names;
    }

    // Small tables with one row for each kind. Many share the picture bg_star, so the tests tell
    // such items apart by frame, stars and position.
    ScriptedTables tables{
        {"PBHeroConfig", "HeroID,HeroAvatarResourceID,HeroStarLevel\n11,hero_avatar_2,3\n"},
        {"PBGearConfig", "GearID,GearQualityLevel,GearStarLevel,GearIconID\n21,2,4,bg_star\n"},
        {"PBSkinAttributeConfig", "SkinPartID,SkinPartRarity,SkinIconResourceName\n31,1,bg_star\n"},
        {"PBPetConfig", "PetID,PetQuality,PetStarLevel,PetAvatarResourceName\n41,3,2,pet_avatar_1\n"},
        {"PBGlyphConfig", "GlyphID,GlyphIconName\n51,bg_star\n"},
        {"PBLootConfig", "LootID,LootQuality,LootIconID\n61,1,bg_star\n"}};
    Node* page = nullptr;
};

TEST_F(ItemIconsTest, ARowShowsEachKindOfReward) {
    ItemsLayoutViewModel layout;
    layout.itemWidth = layout.itemHeight = 100;
    layout.itemFontSize = layout.itemStarSize = 20;
    layout.itemBgMergeSize = 3;
    layout.itemIconMergeSize = 10;
    layout.passVip = true;
    // Type, id and quantity as text. Equal currencies and pets are summed: currency 4 gives 100 +
    // 50 = 150, and pet 41 gives 5 + 7 = 12. The two equal gears stay two items. An id that is no
    // number, or a quantity that is "nan", "inf" or empty, adds no item.
    const std::tuple<int, const char*, const char*> rewards[] = {
        {1, "4", "100"}, {2, "21", "1"}, {2, "21", "1"},  {4, "11", "1"}, {6, "31", "1"},
        {7, "41", "5"},  {7, "41", "7"}, {8, "51", "1"},  {1, "4", "50"}, {5, "1", "1000"},
        {9, "1", "1"},   {1, "x", "5"},  {1, "3", "nan"}, {1, "3", ""},   {7, "42", "inf"}};
    for (const auto& [type, id, quantity] : rewards) {
        PBServerRewardModel reward;
        reward.set_type(type);
        reward.set_itemid(id);
        reward.set_quantity(quantity);
        ItemsLayoutViewModel::UpdateLayoutViewModel(layout, reward);
    }
    // Loot is put into the model directly and not through a reward entry.
    layout.loots = {61};

    auto& view = MakeView<ItemsLayoutView>();
    view.UpdateLayoutContent(layout);
    struct Item {
        const char *bg, *frame, *picture;
        int stars;
        const char* amount;
    };
    // The row is ordered by kind and not by arrival: the hero leads although it came fourth, and
    // the pass closes the row. The pet shows no stars (-1) although its table row has a star level
    // of 2, while 0 means a row of stars that is there but empty.
    const Item ITEMS[] = {
        {"bg_frame_weapon_bottom", "bg_frame_hero", "hero_avatar_2", 3, "(hidden)"},
        {"bg_frame_weapon_bottom_purple", "bg_frame_weapon_purple", "bg_star", 4, "(hidden)"},
        {"bg_frame_weapon_bottom_purple", "bg_frame_weapon_purple", "bg_star", 4, "(hidden)"},
        {"bg_frame_weapon_bottom", "bg_frame_skin_senior", "bg_star", 0, "(hidden)"},
        {"bg_frame_weapon_bottom", "bg_frame_pet_03", "pet_avatar_1", -1, "12"},
        {"bg_frame_weapon_bottom", "bg_frame_weapon", "bg_star", 0, "(hidden)"},
        {"bg_frame_weapon_bottom", "bg_frame_weapon", "currency_icon_4", -1, "150"},
        {"bg_frame_weapon_bottom", "bg_frame_weapon", "bg_star", 0, "(hidden)"},
        {"bg_frame_weapon_bottom", "bg_frame_weapon", "icon_passport", -1, "(hidden)"},
    };
    ASSERT_EQ(view.GetNode().GetChildCount(), int(std::size(ITEMS)));
    for (size_t i = 0; i < std::size(ITEMS); ++i) {
        const Node& item = *view.GetNode().Find(fmt::format("item_{}", i));
        EXPECT_EQ(SpriteOf(item, "icon/bg"), ITEMS[i].bg) << i;
        EXPECT_EQ(SpriteOf(item, "icon/frame"), ITEMS[i].frame) << i;
        EXPECT_EQ(SpriteOf(item, "icon/icon"), ITEMS[i].picture) << i;
        EXPECT_EQ(StarsOf(item), ITEMS[i].stars) << i;
        EXPECT_EQ(TextOf(item, "currency"), ITEMS[i].amount) << i;
        // The eye belongs to the skin at index 3 and the patch to the pet at index 4; on all
        // others both must be off.
        EXPECT_EQ(item.Find("icon/frame/eye")->IsActive(), i == 3) << i;
        EXPECT_EQ(item.Find("icon/frame/patch")->IsActive(), i == 4) << i;
    }

    ItemsLayoutWithNameViewModel fewer;
    fewer.heros = {11};
    fewer.itemWidth = 90;
    // One more name than there are items: the surplus name must not create an item.
    fewer.names = {"Marla", "nobody"};
    auto& named = MakeView<ItemsLayoutWithNameView>();
    named.UpdateLayoutWithName(fewer);
    EXPECT_EQ(TextOf(named.GetNode(), "item_0/title"), "Marla");
    // The same view showed nine items before, so the other eight must no longer be active.
    view.UpdateLayoutContent(fewer);
    EXPECT_THAT(ActiveChildrenOf(view.GetNode()), testing::ElementsAre("item_0"));
}

TEST_F(ItemIconsTest, AnAmountsPictureKeepsItsSizeOrIsHalved) {
    auto& icon = MakeView<ItemStarIconWithBackgroundView>();
    ItemStarIconWithBackgroundViewModel model = ItemIcons::GenerateItemStarIcon_Currency(3, 1500);
    icon.UpdateContents(model);
    // An update before Init() has no nodes to fill and must leave the view untouched.
    EXPECT_EQ(icon.GetNode().GetChildCount(), 0) << "it isn't built yet";

    icon.Init({100, 100, 20, 20, 5, 10});
    // The inset is the icon's 100 less a margin of 10 on each side. The native size is that of the
    // sprite, which has to exist here.
    const Vec2 inset{80, 80}, native{float(model.Icon->width), float(model.Icon->height)};
    model.customSize = model.isNativeSize = true;
    icon.UpdateContents(model);
    EXPECT_EQ(icon.Icon()->GetNode().GetSize(), inset);
    // With both flags off the picture takes half of its native size, whatever the size of the
    // icon, except where the icon is so large that half would look lost.
    model.customSize = model.isNativeSize = false;
    icon.UpdateContents(model);
    EXPECT_EQ(icon.Icon()->GetNode().GetSize(), native * 0.5f);
    auto& large = MakeView<ItemStarIconWithBackgroundView>();
    large.Init({220, 220, 20, 20, 5, 10});
    large.UpdateContents(model);
    EXPECT_GE(large.Icon()->GetNode().GetWidth(), 150) << "half of it would be lost in the frame";
    model.isNativeSize = true;
    icon.UpdateContents(model);
    EXPECT_EQ(icon.Icon()->GetNode().GetSize(), inset) << "the picture hides the frame";
    model.isNativeSize = false;
    icon.UpdateContents(model);
    EXPECT_EQ(icon.CurrencyText()->GetText(), "1.50K");
    EXPECT_FALSE(icon.CountText()->GetNode().IsActive());
    model.count = 3;
    icon.UpdateContents(model);
    EXPECT_EQ(TextOf(icon.GetNode(), "count"), "3");
    EXPECT_TRUE(ItemIcons::GenerateItemStarIcon_Currency(25, 1).isGetTip);
    // The fraction is cut off, not rounded: 80.9 would otherwise become 81.
    EXPECT_EQ(ItemIcons::GenerateItemStarIcon_Currency(4, 80.9).currencyCount, 80) << "as the bar says";
    EXPECT_FALSE(model.isGetTip);
}

TEST_F(ItemIconsTest, RewardEntriesOfUnknownKindsAndAmountsAreNothing) {
    EXPECT_FALSE(ItemIcons::GenerateItemViewModelFromItemType(99, 1, 1));
    EXPECT_FALSE(ItemIcons::GenerateItemViewModelFromItemType(1, 1, std::nan("")));
    // Type 3 is also turned into a currency, with the entry's id and value taken over as they are.
    const auto steps = ItemIcons::GenerateItemViewModelFromItemType(3, 2, 50);
    ASSERT_TRUE(steps);
    EXPECT_EQ(steps->type, ItemType::Currency);
    EXPECT_EQ(steps->id, 2);
    EXPECT_EQ(steps->currencyCount, 50);
    // The second argument replaces the star level of 4 from the table.
    EXPECT_EQ(ItemIcons::GenerateItemStarIcon_Gear(21, 1).star, 1);
    // An id without a table row still gives a model, only without a picture.
    EXPECT_EQ(ItemIcons::GenerateItemStarIcon_Gear(999).Icon, nullptr);

    auto& cell = MakeView<ItemIconView>();
    cell.UpdateContent({.type = 2, .id = 21, .value = 1}, {80, 80, 14, 16, 3, 3});
    // An unknown kind changes nothing, so the cell keeps the four stars of gear 21.
    cell.UpdateContent({.type = 99}, {80, 80, 14, 16, 3, 3});
    EXPECT_EQ(StarsOf(cell.GetNode()), 4);
}

TEST_F(ItemIconsTest, ATouchDimsThePictureAndDoesWhatTheKindDeclares) {
    std::string told;
    // Makes an action that notes its name and the id it was called with, so order and number of
    // calls can be read from one string.
    const auto tell = [&told](const char* what) {
        return [&told, what](const ItemStarIconWithBackgroundViewModel& model, engine::PointerEvent&) {
            told += fmt::format("{} {};", what, model.id);
        };
    };
    // Actions are declared per kind and outlast the view. The one set here refers to the local
    // string told, so the earlier actions are saved now and declared again at the end.
    const ItemTouch::Actions gearBefore = ItemTouch::Find(ItemType::Gear);
    const ItemTouch gear(ItemType::Gear, {.click = tell("open")});
    auto& icon = MakeView<ItemStarIconWithBackgroundView>();
    icon.Init({100, 100, 20, 20, 5, 10});
    const auto model = ItemIcons::GenerateItemStarIcon_Gear(21);
    icon.UpdateContents(model);
    // Updating the contents only draws the icon; this call connects the touch to the model.
    ItemStarIconWithBackgroundView::InteractiveEvent(model, icon);

    engine::PointerEvent event;
    icon.OnPointerDown(event);
    EXPECT_EQ(icon.Icon()->GetColor(), (engine::Color{178, 178, 178}));
    icon.OnPointerUp(event);
    EXPECT_EQ(icon.Icon()->GetColor(), engine::Color{});
    icon.OnPointerClick(event);
    EXPECT_EQ(told, "open 21;");

    // What shows a tip while it is held keeps its colour.
    ItemStarIconWithBackgroundView::InteractiveEvent(ItemIcons::GenerateItemStarIcon_Loot(61), icon);
    icon.OnPointerDown(event);
    EXPECT_EQ(icon.Icon()->GetColor(), engine::Color{});
    icon.OnPointerClick(event);
    // The second click must add nothing. If the gear's action were still connected, the string
    // would read "open 21;" twice.
    EXPECT_EQ(told, "open 21;") << "the earlier model's click is still there";
    const ItemTouch restored(ItemType::Gear, gearBefore);
}

TEST_F(ItemIconsTest, ARuneShowsItsLevelUntilItIsAtTheLast) {
    // Rune 51 leads on to 52, and 52 names itself as the next one, which marks the last level.
    // Hence it shows "Lv. MAX" although its own level is 2.
    tables.Write("PBGlyphConfig",
                 "GlyphID,GlyphLevel,RearGlyphID,GlyphIconName\n51,1,52,bg_star\n52,2,52,bg_star\n");
    auto& icon = MakeView<LevelStarIconWithBackgroundView>();
    icon.Init(130, 130, 24, 20, 0, 0, 5);
    const Node& picture = icon.GetIconImage()->GetNode();
    SetRuneLevelStarIconContent(*GetConfig<PBGlyphConfig>(51), true, icon);
    EXPECT_EQ(TextOf(picture, "level"), "Lv. 1");
    EXPECT_LT(picture.Find("levelBack")->GetWidth(), icon.GetNode().Find("icon/bg")->GetWidth());
    EXPECT_EQ(SpriteOf(icon.GetNode(), "icon/bg"), "bg_baseboard_stone_02");
    SetRuneLevelStarIconContent(*GetConfig<PBGlyphConfig>(52), false, icon);
    EXPECT_EQ(TextOf(picture, "level"), "Lv. MAX");
    EXPECT_EQ(SpriteOf(icon.GetNode(), "icon/bg"), "bg_baseboard_stone_01");
}

TEST_F(ItemIconsTest, ALevelStandsOnAStripThatIsThereOnlyForAText) {
    auto& icon = MakeView<LevelStarIconWithBackgroundView>();
    icon.Init(130, 130, 24, 20, 5, -5, 5);
    const Node& picture = icon.GetIconImage()->GetNode();
    const Node& strip = *picture.Find("levelBack");
    // 130 less 5 on each side gives 120, and the height is the 24 passed to Init().
    EXPECT_EQ(strip.GetSize(), (Vec2{120, 24})) << "it keeps within the frame, whose margins are 5";
    EXPECT_EQ(picture.Find("level")->GetSize(), (Vec2{125, 30}));
    EXPECT_EQ(icon.GetNode().Find("stars")->GetAnchoredPosition(), (Vec2{0, -5}));

    const auto star = SpriteCache::GetSprite("bg_star");
    icon.UpdateContents(star, star, star, 2, "Lv.7");
    EXPECT_TRUE(strip.IsActive());
    EXPECT_EQ(StarsOf(icon.GetNode()), 2);
    // With no flag given, the text decides: "Lv.7" has a strip, and an empty text has none. A
    // number is written as "+7" and also goes without.
    icon.UpdateContents(star, star, star, 2, "");
    EXPECT_FALSE(strip.IsActive());
    icon.UpdateContents(star, star, star, 2, 7);
    EXPECT_FALSE(strip.IsActive());
    EXPECT_EQ(TextOf(picture, "level"), "+7");
    // The flag overrides that rule both ways: a strip under an empty text, and none under "3/20".
    icon.UpdateContents(star, star, star, 2, "", true);
    EXPECT_TRUE(strip.IsActive());
    icon.UpdateContents(star, star, star, 2, "3/20", false);
    EXPECT_FALSE(strip.IsActive());
    // This overload takes no frame and no stars, so those of the earlier calls must be cleared.
    icon.UpdateContents(star, star, "Lv.1", engine::ImageMode::Sliced);
    EXPECT_FALSE(icon.GetNode().Find("icon/frame")->IsActive());
    EXPECT_EQ(StarsOf(icon.GetNode()), 0);
}

TEST_F(ItemIconsTest, ManyStarsBecomeSmaller) {
    auto& row = MakeView<StarRow>();
    row.GetNode().SetSize({100, 30});
    row.SetStarSize(24);
    // A star is as wide as its share of the 100, but at most the 24 set above and at least 8. Five
    // stars get 100 / 5 = 20, and fifty would get 2 and are held at 8.
    const std::pair<int, float> sizes[] = {{1, 24}, {5, 20}, {10, 10}, {50, 8}};
    for (const auto& [count, size] : sizes) {
        row.SetCount(count);
        EXPECT_EQ(row.GetNode().GetChild(0)->GetWidth(), size) << count;
    }
    row.SetCount(3);
    EXPECT_THAT(ActiveChildrenOf(row.GetNode()), testing::SizeIs(3));
    // The middle one of three stars sits at the origin.
    EXPECT_EQ(row.GetNode().GetChild(1)->GetAnchoredPosition(), Vec2{}) << "the row isn't centred";
    // An absurd count from the data must not create that many nodes, so the number of children has
    // a ceiling.
    row.SetCount(2'000'000'000);
    EXPECT_LE(row.GetNode().GetChildCount(), 100);
}

TEST_F(ItemIconsTest, ARowOfIconsTellsWhichOneIsTouched) {
    auto& row = MakeView<IconsView>();
    row.Init({3, 100, 104, 20, 0, 15});
    // The width is 3 * 100 for the icons plus 2 * 15 for the gaps.
    EXPECT_EQ(row.GetNode().GetSize(), (Vec2{330, 104}));
    const auto star = SpriteCache::GetSprite("bg_star");
    IconsViewContents contents{.icons = {star, star, star}, .stars = {1, 2, 3}, .counts = {0, 1, 2}};
    contents.titles = {"a", "b", "c"};
    row.UpdateContents<IconView2>(contents);
    const Node& third = *row.GetNode().Find("icon_2");
    // The third icon is at 2 * (104 + 15) = 238.
    EXPECT_EQ(third.GetAnchoredPosition(), (Vec2{238, 0}));
    EXPECT_EQ(TextOf(third, "name"), "c");
    EXPECT_EQ(TextOf(third, "count"), "2");
    // A count of 1 is not written out; the 2 of the third icon is.
    EXPECT_EQ(TextOf(*row.GetNode().Find("icon_1"), "count"), "(hidden)");

    int touched = -1;
    // Set after the icons were filled, and still called: the row looks the handler up at the time
    // of the click.
    row.onIconPointerClick = [&](int index, BaseActionView&, engine::PointerEvent&) { touched = index; };
    engine::PointerEvent event;
    third.Get<IconView2>()->Icon()->OnPointerClick(event);
    EXPECT_EQ(touched, 2);

    // Only icons is shortened. Its length decides how many are shown, and the longer stars, counts
    // and titles are ignored past it.
    contents.icons.resize(1);
    row.UpdateContents<IconView2>(contents);
    EXPECT_THAT(ActiveChildrenOf(row.GetNode()), testing::ElementsAre("icon_0"));
    row.UpdateContents<IconView2>({});
    EXPECT_FALSE(row.GetNode().IsActive());
}

TEST_F(ItemIconsTest, AMessageBoxShowsItsCurrencies) {
    Node& row = *page->CreateChild("currencys");
    // The row starts with one bare node. It is filled in place, and the icon_1 needed for the
    // second currency is added.
    row.CreateChild("icon_0");
    int held = 0;
    const ItemTouch::Actions touch{.press = [&](const ItemStarIconWithBackgroundViewModel& model,
                                                engine::PointerEvent&) { held = model.id; }};
    UpdateCurrencyItems(row, {{3, 500}, {1, 20}}, touch);
    EXPECT_EQ(TextOf(row, "icon_0/currency"), "500");
    engine::PointerEvent event;
    row.Find<BaseActionView>("icon_1")->OnPointerDown(event);
    EXPECT_EQ(held, 1);
    UpdateCurrencyItems(row, {{1, 20}}, touch);
    // With one currency left, icon_1 from the earlier call has to be off.
    EXPECT_THAT(ActiveChildrenOf(row), testing::ElementsAre("icon_0"));
}

TEST_F(ItemIconsTest, WhatIsSoldOutWearsAStamp) {
    auto& view = MakeView<SoldItemWithBackgroudView>();
    view.Init({100, 100, 20, 20, 5, 10});
    // The stamp hangs below the picture's node, so its parts are looked for there and not on the
    // view.
    const Node& picture = view.Item()->Icon()->GetNode();
    view.UpdateContents({ItemIcons::GenerateItemStarIcon_Gear(21), false});
    EXPECT_THAT(ActiveChildrenOf(picture), testing::IsEmpty());
    view.UpdateContents({ItemIcons::GenerateItemStarIcon_Gear(21), true});
    // The flag alone brings out the stamp, as the gear is the same in both calls.
    EXPECT_THAT(ActiveChildrenOf(picture), testing::ElementsAre("bgSell", "sell"));
}

}  // namespace
}  // namespace game
