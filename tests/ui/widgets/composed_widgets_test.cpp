// Widgets that are built from others: bars of buttons, lists of pairs, announcements.
#include "app/settings.h"
#include "engine/input/pointer.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "native/web_view.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "tests/ui/page_fixture.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/item_button.h"
#include "ui/buttons/price_button.h"
#include "ui/currencies/currency_bar.h"
#include "ui/currencies/currency_button.h"
#include "ui/pager/horizontal_skip_slide_scroll.h"
#include "ui/tips/reward_tips_page.h"
#include "ui/web/web_view_page.h"
#include "ui/widgets/cell_row.h"
#include "ui/widgets/hero_property_cell_view.h"
#include "ui/widgets/property_group_list.h"
#include "ui/widgets/slot_view.h"
#include "ui/widgets/strike_through_text.h"

namespace game {
namespace {

using engine::Node;
using engine::PointerInput;
using engine::Vec2;
using testing::ElementsAre;

class ComposedWidgetsTest : public PagesTest {
  protected:
    static Node* Make(std::string_view xml) {
        const auto parsed = engine::Template::Parse("Widget.prefab", xml);
        EXPECT_TRUE(parsed) << parsed.GetError().message;
        return (*parsed)->Instantiate();
    }
};

TEST_F(ComposedWidgetsTest, WhatWasTappedSpringsBackToItsOwnSize) {
    Node* button = Make("<Node size=\"200 80\"><Image/><ButtonCom/></Node>");
    const auto tap = [&] {
        PointerInput::Click(*button);
        RunFrames(1);
        EXPECT_LT(button->GetScale().x, 1);
    };
    tap();
    RunSeconds(0.5);
    EXPECT_EQ(button->GetScale(), Vec2(1, 1));

    tap();
    button->SetActive(false);
    EXPECT_EQ(button->GetScale(), Vec2(1, 1)) << "hidden by its own click, it comes back whole";
    button->SetActive(true);

    Node* box = Make("<Node scale=\"0.83\"><Node name=\"list\"/></Node>");
    button->SetParent(box);
    tap();
    button->SetParent(box->Find("list"), true);  // measured anew, its scale is only nearly what it was
    box->SetScale(1.03f);
    button->SetParent(box, true);
    RunSeconds(0.5);
    EXPECT_NEAR(button->GetScale().x, 1, 0.001f);

    tap();
    button->SetScale(0.5f);
    RunSeconds(0.5);
    EXPECT_EQ(button->GetScale(), Vec2(0.5f, 0.5f)) << "a page has made it small in the meantime";

    Node* ground = Make("<Node size=\"750 1334\"><Image/><ButtonCom/></Node>");
    PointerInput::Click(*ground);
    EXPECT_EQ(ground->GetScale(), Vec2(1, 1)) << "what fills the screen keeps covering it";
}

TEST_F(ComposedWidgetsTest, OneButtonOfABarStandsOut) {
    auto* bar = Make("<Node><ItemButtonsBar/></Node>")->Get<ItemButtonsBar>();
    const engine::SpriteRef plain = assets.FindSprite("btn_main_01"),
                            chosen = assets.FindSprite("btn_main_03");
    bar->Init({ViewItemType::Home, ViewItemType::Shop, ViewItemType::Mail}, {.itemButtonWidth = 100,
                                                                             .itemButtonHeight = 80,
                                                                             .itemButtonSpace = 20,
                                                                             .bgSprite = plain,
                                                                             .bgSelectedSprite = chosen,
                                                                             .iconOffset = {5, 5, 5, 5}});
    EXPECT_EQ(bar->GetNode().GetSize(), Vec2(340, 80));
    EXPECT_EQ(bar->GetNode().Find("Mail")->GetAnchoredPosition(), Vec2(240, 0));
    EXPECT_EQ(bar->GetNode().Find("Home")->GetTag(), "HomeButton");
    EXPECT_EQ(bar->GetButton(ViewItemType::Home)->icon()->GetNode().GetSize(), Vec2(90, 70));
    EXPECT_TRUE(dynamic_cast<BadgeIconComView*>(bar->GetButton(ViewItemType::Shop)->badge()));

    std::vector<ViewItemType> clicked;
    bar->onClick = [&](ViewItemType type) { clicked.push_back(type); };
    PointerInput::Click(bar->GetButton(ViewItemType::Mail)->GetNode());
    EXPECT_THAT(clicked, ElementsAre(ViewItemType::Mail));
    EXPECT_EQ(bar->GetButton(ViewItemType::Mail)->bg()->GetSprite(), chosen);
    EXPECT_EQ(bar->GetButton(ViewItemType::Home)->bg()->GetSprite(), plain);
}

TEST_F(ComposedWidgetsTest, ACurrencyWhoseAmountChangesCatchesTheEye) {
    auto* button = Make("<Node><CurrencyButton/></Node>")->Get<CurrencyButton>();
    button->SetupContents(140, 44);
    const Node* icon = button->GetNode().Find("icon");
    ASSERT_TRUE(icon);
    for (const char* amount : {"5", "5"}) button->UpdateContents(amount);
    EXPECT_EQ(icon->GetScale(), Vec2(1, 1)) << "nothing has changed yet";
    button->UpdateContents("7");
    EXPECT_GT(icon->GetScale().x, 1);
    RunSeconds(0.5);
    EXPECT_EQ(icon->GetScale(), Vec2(1, 1));
}

TEST_F(ComposedWidgetsTest, ACurrencyButtonIsAsWideAsItsPicture) {
    auto* button = Make("<Node><CurrencyButton/></Node>")->Get<CurrencyButton>();
    button->Init(140, 46);
    EXPECT_EQ(button->bg()->GetNode().GetSize(), Vec2(117, 38));
    button->UpdateContents(assets.FindSprite("bg_underbar_gray_02"), "1.2K", CurrencyButton::ButtonType::Add);
    button->UpdateContents(assets.FindSprite("bg_underbar_gray_02"), "1.3K", CurrencyButton::ButtonType::Get);
    EXPECT_TRUE(button->GetNode().Find("icon/iconAdd")->IsActive());
    EXPECT_TRUE(button->GetNode().Find("icon/iconAsk")->IsActive());
    EXPECT_EQ(button->GetNode().Find("icon")->GetSize(), Vec2(46, 46));

    auto* list = Make("<Node><CurrencyIconWithTextListView/></Node>")->Get<CurrencyIconWithTextListView>();
    list->Init({100, 40}, {0, 0}, 2, 2, 24);
    list->UpdateContents({{1, 50}, {3, 0}, {5, 1200}});
    EXPECT_EQ(list->GetNode().Find("grid")->GetChildCount(), 2);
    EXPECT_EQ(list->GetNode().Find<engine::Text>("grid/1")->GetText(), "name5_currency_icon  +1.20K");
}

TEST_F(ComposedWidgetsTest, PairsStandInRowsAndAreUsedAgain) {
    auto* list = Make("<Node size='600 300'><PropertyGroupListView/></Node>")->Get<PropertyGroupListView>();
    list->Init(600, 50, 3);
    std::string pressed;
    std::vector<PropertyGroupViewModel> models(7, {.fontSize = 20, .leftWidth = 90, .rightWidth = 60});
    for (size_t i = 0; i < models.size(); ++i) {
        models[i].leftContent = std::to_string(i);
        models[i].onPointDownEvent = [&, i](engine::PointerEvent&) { pressed += std::to_string(i); };
    }
    list->UpdateContent(models);
    EXPECT_EQ(list->GetNode().Find("hor2")->GetChildCount(), 1);
    models.resize(4);
    models[1].onPointDownEvent = [&](engine::PointerEvent&) { pressed += "new"; };
    list->UpdateContent(models);
    EXPECT_FALSE(list->GetNode().Find("hor2")->IsActive());
    EXPECT_TRUE(list->GetNode().Find("back")->IsActive());
    engine::PointerEvent touch;
    list->GetNode().Find<ButtonCom>("hor0/1")->OnPointerDown(touch);
    EXPECT_EQ(pressed, "new");
}

// Two sections of announcements, two and one.
class Announcements : public HorizontalSkipSlideLayoutData {
  public:
    int GetLayoutSectionCount() override { return 2; }
    int GetLayoutIndexBySectionCount(int section) override { return section == 0 ? 2 : 1; }
    std::string GetLayoutIDBySection(int section) override { return section == 0 ? "news" : "sale"; }
    void OnElementMoveUpdate(int section, int index, Node&) override {
        shown = fmt::format("{}-{}", section, index);
    }
    Vec2 GetLayoutElementSize(int) override { return {300, 100}; }
    engine::Canvas* GetHandleCanvas() override { return nullptr; }
    std::string shown;
};

TEST_F(ComposedWidgetsTest, AnnouncementsComeRoundByThemselvesAndBySwipes) {
    Node* page = engine::Node::Create("page");
    page->Add<engine::Canvas>();
    const auto parsed = engine::Template::Parse(
        "Widget.prefab", R"(<Node size="300 100"><HorizontalSkipSlideScroll content="content"/>
                                <Node name="content" size="300 100"/></Node>)");
    auto* scroll = (*parsed)->Instantiate(page)->Get<HorizontalSkipSlideScroll>();
    Announcements news;
    for (const char* id : {"news", "sale"})
        scroll->OnRegisterCells(id, *engine::Template::Parse("Cell", "<Node/>"));
    scroll->Init(&news);
    scroll->ReloadData();
    EXPECT_EQ(news.shown, "0-0");
    RunSeconds(3);
    EXPECT_EQ(news.shown, "0-1");
    scroll->MoveLeft();
    RunSeconds(1);
    EXPECT_EQ(news.shown, "1-0");
    scroll->MoveLeft();
    scroll->MoveLeft();
    RunSeconds(1);
    EXPECT_EQ(news.shown, "0-0") << "the second one came during the slide";

    const Vec2 middle = engine::LocalToScreen(scroll->GetNode(), {0, 0});
    const auto swipe = [&](float way) {
        engine::PointerEvent touch;
        touch.position = middle;
        scroll->OnBeginDrag(touch);
        touch.position = middle + Vec2{way, 0};
        scroll->OnDrag(touch);
        scroll->OnEndDrag(touch);
        RunSeconds(1);
    };
    swipe(60);
    EXPECT_EQ(news.shown, "1-0") << "back over the first one";
    swipe(20);
    EXPECT_EQ(news.shown, "1-0") << "too short";
}

TEST_F(ComposedWidgetsTest, ASlotShowsWhatItsStateNeeds) {
    auto* slot =
        Make(
            R"(<Node><SlotView/><Node name="add"/><Node name="lock"/><Node name="background"/><Node name="icon"/>
        <Node name="badge"><BadgeComponentView/></Node></Node>)")
            ->Get<SlotView>();
    const auto getShown = [&] {
        std::string shown;
        for (const char* part : {"add", "lock", "background", "icon", "badge/badge"})
            if (slot->GetNode().Find(part)->IsActive()) shown += std::string(part) + " ";
        return shown;
    };
    slot->ShowSlot(SlotState::Empty, true);
    EXPECT_EQ(getShown(), "add background badge/badge ");
    slot->ShowSlot(SlotState::Locked);
    EXPECT_EQ(getShown(), "lock background ");
    slot->ShowSlot(SlotState::Filled);
    EXPECT_EQ(getShown(), "icon ");
}

TEST_F(ComposedWidgetsTest, ARowMakesItsCellsOnDemandAndHidesTheRest) {
    Node* row = Make("<Node/>");
    const auto show = [&](std::vector<double> values) {
        std::vector<HeroPropertyCellViewModel> models;
        for (const double value : values) models.push_back({.iconName = "hero_hp", .propertyNum = value});
        ShowCells<HeroPropertyCellView>(*row, "HeroPropertyCellView", models);
    };
    show({1, 2, 3});
    show({7});
    EXPECT_EQ(row->GetChildCount(), 3);
    EXPECT_EQ(row->Find<engine::Text>("item_0/feild/Text")->GetText(), "7");
    EXPECT_FALSE(row->Find("item_1")->IsActive());
    EXPECT_FALSE(row->Find("item_2")->IsActive());
}

TEST_F(ComposedWidgetsTest, ThePriceButtonSaysWhyItCosts) {
    auto* button = Make("<Node size='200 100'><CommonButton/></Node>")->Get<CommonButton>();
    const auto getPrice = [&] {
        return button->GetNode().Find<engine::Text>("PriceContent/price")->GetText();
    };
    PriceButtonModel model{.title = "Level up", .price = CurrencyPriceModel({{CurrencyType::GEM, 50}})};
    ShowPriceButton(*button, model);
    EXPECT_EQ(getPrice(), "<color=#FFFFFFFF>name1_currency_icon 50</color>");
    canAfford = false;
    ShowPriceButton(*button, model);
    EXPECT_EQ(getPrice(), "<color=#EE6E24FF>name1_currency_icon 50</color>");
    ShowPriceButton(*button, {.title = "Level up", .isMax = true});
    EXPECT_FALSE(button->priceButton()->IsActive());
    EXPECT_EQ(button->GetNode().Find<engine::Text>("TitleContent/text")->GetText(), "");
}

TEST_F(ComposedWidgetsTest, TheCurrencyBarAlwaysShowsThePresentBalances) {
    using ButtonType = CurrencyBarViewModel::ButtonType;
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
    UserModel& model = AppState::CurrentUserContext()->model();
    model.staminaLimit = 60;
    model.currencyProperty[CurrencyType::GEM].Earned = 16777217.9;  // more than a float can tell apart
    model.currencyProperty[CurrencyType::STAMINA].Earned = 1500;
    auto* bar = Make("<Node size='750 72'><CurrencyBar/></Node>")->Get<CurrencyBar>();
    bar->Init({{CurrencyType::GEM, CurrencyType::STAMINA, CurrencyType::SkinVoucher},
               {ButtonType::Add, ButtonType::Add, ButtonType::None}});
    const auto find = [&](const char* currency) { return bar->GetNode().Find("currency")->Find(currency); };
    EXPECT_EQ(find("1")->Find<engine::Text>("text")->GetText(), "16,777,217");
    EXPECT_EQ(find("5")->Find<engine::Text>("text")->GetText(), "1.50K/60");
    EXPECT_EQ(find("1")->GetAnchoredPosition().x, -18);
    EXPECT_EQ(find("5")->GetAnchoredPosition().x, -18 - 140 - 18);
    EXPECT_EQ(find("18")->GetSize().x, 108);

    model.currencyProperty[CurrencyType::GEM].Spent = 16777000;
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_CurrencyChanged));
    EXPECT_EQ(find("1")->Find<engine::Text>("text")->GetText(), "217");
    bar->UpdateContents({{CurrencyType::STAMINA}, {ButtonType::Add}});
    EXPECT_FALSE(find("1")->IsActive());
    EXPECT_EQ(find("5")->GetAnchoredPosition().x, -18);
    EXPECT_EQ(bar->GetNode().Find("currency")->GetChildCount(), 3) << "made once";

    engine::PointerEvent touch;
    find("1")->Get<CurrencyButton>()->onPointDown().Invoke(touch);
    EXPECT_TRUE(PageManager::GetPage(PagePaths::CurrencyToolTips))
        << "no gems for sale: it tells who has some";
    find("1")->Get<CurrencyButton>()->onPointUp().Invoke(touch);
    EXPECT_FALSE(PageManager::GetPage(PagePaths::CurrencyToolTips));

    Node* boarder = Make("<Node size='750 1334'/>");
    for (int i = 0; i < 2; ++i) CurrencyBar::ShowAbove(*boarder, {CurrencyType::GEM});
    EXPECT_EQ(boarder->GetChildCount(), 1) << "an alert may draw its border again";
}

TEST_F(ComposedWidgetsTest, ABalanceRisesWithEachIconOfAGainThatArrives) {
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
    const auto property = [](int32_t type) -> auto& {
        return AppState::CurrentUserContext()->model().currencyProperty[type];
    };
    property(CurrencyType::COIN).Earned = 500.7;
    Node* page =
        Make("<Node size='750 1334'><Canvas/><Node name='bar' size='750 72'><CurrencyBar/></Node></Node>");
    page->SetParent(PageManager::uiRoot());
    auto* bar = page->Find<CurrencyBar>("bar");
    bar->Init({{CurrencyType::COIN}, {}});
    const auto read = [&] {
        return std::stoi(bar->GetNode()
                             .Find(fmt::format("currency/{}/text", CurrencyType::COIN))
                             ->Get<engine::Text>()
                             ->GetText());
    };
    CurrencyBar::LetFly(CurrencyType::ENERGY, 5, *page);
    CurrencyBar::LetFly(CurrencyType::COIN, 400.3, *page);
    int shown = read();
    EXPECT_EQ(shown, 100);
    int rises = 0;
    for (int frame = 0; frame < 60; ++frame) {
        RunFrames(1);
        EXPECT_GE(read(), shown);
        rises += read() > shown;
        shown = read();
    }
    EXPECT_GT(rises, 3);
    EXPECT_EQ(shown, 500);
    EXPECT_FALSE(bar->GetNode().Find("gain"));
}

TEST_F(ComposedWidgetsTest, OnlyPagesOfTheWebAreLoaded) {
    WebViewPage::Open("file:///etc/passwd");
    RunFrames(3);
    EXPECT_THAT(device.openedUrls, ElementsAre());
    PageManager::CloseAllPage();
    WebViewPage::Open("https://example.org/help");
    RunFrames(3);
    EXPECT_THAT(device.openedUrls, ElementsAre("https://example.org/help"));
    EXPECT_EQ(PageManager::OpenedPageCount(), 1);
    PageManager::GetPage(PagePaths::WebView)->GetNode().Get<BaseClosablePage>()->ClosePage();
    EXPECT_EQ(PageManager::OpenedPageCount(), 0);
}

// A browser that shows nothing, and whose pages arrive when the test says so.
struct SlowWebView : WebView {
    void Load(const std::string&) override {}
    void Show() override {}
    void Hide() override {}
    bool CanGoBack() const override { return false; }
    bool CanGoForward() const override { return false; }
    void GoBack() override {}
    void GoForward() override {}
};

TEST_F(ComposedWidgetsTest, TheLoadingBarGoesWhenTheForumHasComeHoweverLate) {
    SlowWebView* browser = nullptr;
    const auto make = std::exchange(WebView::Make, [&](Node&) {
        auto made = std::make_unique<SlowWebView>();
        browser = made.get();
        return made;
    });
    Settings::Set("links.forum", "https://forum.example");
    WebViewPage::Open("https://forum.example/news");
    RunSeconds(3);
    const Node* bar = PageManager::GetPage(PagePaths::WebView)->root()->Find("frame/bar/Progress/filler");
    EXPECT_EQ(bar->GetWidth(), 755) << "full, and still waiting";
    browser->onPageFinished(200, "https://elsewhere.example/");
    EXPECT_TRUE(bar->IsActive());
    browser->onPageFinished(200, "https://forum.example/news");
    EXPECT_FALSE(bar->IsActive());
    PageManager::CloseAllPage();
    WebView::Make = make;
}

TEST_F(ComposedWidgetsTest, ARewardTipShowsItsItemsBesideTheFinger) {
    ItemsLayoutViewModel items{.itemWidth = 70, .itemHeight = 70, .itemFontSize = 16, .itemStarSize = 14};
    items.currencys = {{CurrencyType::GEM, 50}, {CurrencyType::ENERGY, 3}};
    RewardTipsPage::ShowTips("In it", items, {700, 600}, true);
    BasePage* page = PageManager::GetPage(PagePaths::RewardTips);
    ASSERT_TRUE(page);
    EXPECT_EQ(Part<engine::Text>(page, "Content/title")->GetAlpha(), 0)
        << "out of sight until it has its place";
    RunFrames(4);
    EXPECT_EQ(Part<engine::Text>(page, "Content/title")->GetAlpha(), 1);
    EXPECT_TRUE(page->root()->Find("Content/itemLayout/item_1")->IsActive());
    EXPECT_LT(page->root()->Find("Content")->GetAnchoredPosition().x, 375 - 182);
}

}  // namespace
}  // namespace game
