/*
 * Looks up widgets by node path and feeds them fixed sample data, each in a state worth looking
 * at. OnStart drives it: it signs in m_player, then runs the Show methods in turn, and ShowMore
 * ends by calling ShowLists. A widget is found, skipped if the lookup gives null, initialised
 * where it has an Init, and then given its contents. The groups don't depend on each other, so a
 * node missing from the page costs its own widget and no more. Two things stay in use after
 * OnStart returns: the pager's callbacks, which hold a pointer to the pager, and m_news, which the
 * announcement list is given by address.
 */
#include "assets/sprite_cache.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/class_button_selection.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/default_button.h"
#include "ui/buttons/item_button.h"
#include "ui/currencies/currency_button.h"
#include "ui/gallery/gallery_player.h"
#include "ui/page_path.h"
#include "ui/pager/horizontal_skip_slide_scroll.h"
#include "ui/pager/page_container_view.h"
#include "ui/tabs/tab_bar.h"
#include "ui/widgets/avatar_bar.h"
#include "ui/widgets/dropdown_com.h"
#include "ui/widgets/labels.h"
#include "ui/widgets/progress_bar.h"
#include "ui/widgets/property_group_list.h"
#include "ui/widgets/strike_through_text.h"

namespace game {
namespace {

// Eight hex digits without a leading '#'. The buttons in ShowOlderButtons are given the same two
// colours with the '#', so the two spellings are not interchangeable by default.
constexpr const char* WHITE = "FFFFFFFF";
constexpr const char* RED = "F45A4EFF";

}  // namespace

// For developers: the widgets that pages are made of, each in the states that players see.
class WidgetGallery : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/WidgetGallery"); }

    // The dropdown and the tab bar are filled here directly, since each needs a single call. The
    // tab is chosen last, when the contents behind the tabs have been filled.
    void OnStart() override {
        m_player.SignIn();
        ShowButtons();
        ShowOlderButtons();
        ShowBars();
        ShowLabels();
        ShowPager();
        ShowMore();
        if (auto* dropdown = FindPart<DropdownCom>("Contents/content_1/dropdown"))
            dropdown->SetOptions(
                {{"Bronze league", {}}, {"Silver league", {}}, {"Gold league", {}}, {"Champions", {}}});
        if (auto* tabs = FindPart<TabBar>("TabBar")) tabs->Choose(0);
    }

  private:
    // One price object serves two buttons, which makes the order matter: it holds 50 GEM and 900
    // ENERGY while "price" is filled, and "poor" then sets ENERGY to 12,500 before using it. A
    // button added after "poor" would start from the changed price.
    void ShowButtons() {
        CurrencyPriceModel price;
        price.Set(CurrencyType::GEM, 50);
        price.Set(CurrencyType::ENERGY, 900);
        Button("price", {.isAvailable = true, .isGreenBackgound = true}, [&](CommonButton& button) {
            button.SetPrice(price, WHITE, RED);
            button.SetTitle("Upgrade");
        });
        Button("poor", {.isAvailable = false}, [&](CommonButton& button) {
            price.Set(CurrencyType::ENERGY, 12'500);
            button.SetPrice(price, WHITE, RED);
            button.SetTitle("Not enough");
        });
        // Nothing to fill in: the isMax style given to Init is the whole state.
        Button("max", {.isMax = true}, [](CommonButton&) {});
        // The style still says available, so the disabled look comes from SetButtonEnable alone.
        // The long text shows how a title copes with little room.
        Button("disabled", {.isAvailable = true, .isGreenBackgound = true}, [](CommonButton& button) {
            button.SetPrice("A rather long word on a button", WHITE);
            button.SetButtonEnable(false);
        });
    }

    // Runs `fill` before returning, and never stores it, so callers may capture locals by
    // reference. Init comes first, so `fill` adjusts a button that already has its style. If the
    // node is missing, `fill` doesn't run at all, including any change it would make to captured
    // variables.
    template <class Fill>
    void Button(const std::string& name, const CommonButtonStyleModel& style, Fill fill) {
        auto* button = FindPart<CommonButton>("Contents/content_0/" + name);
        if (!button) return;
        button->Init(style);
        fill(*button);
    }

    // The same three situations as above for DefaultButton, which takes one currency and a number
    // instead of a price model. `name` is a plain C string, hence the std::string around the path
    // before the two are joined.
    void ShowOlderButtons() {
        const auto show = [&](const char* name, DefaultButtonStyle style, double price) {
            auto* button = FindPart<DefaultButton>(std::string("Contents/content_0/") + name);
            if (!button) return;
            button->SetTip("Level up");
            button->SetPrice(CurrencyType::GEM, price, "#ffffffff", "#f45a4eff");
            button->UpdateButtonCom(style);
        };
        show("older", DefaultButtonStyle::ENABLE, 50);
        show("olderPoor", DefaultButtonStyle::DISABLE, 12'500);
        show("olderMax", DefaultButtonStyle::MAX, 0);
    }

    void ShowBars() {
        // std::pair turns the literals into const char*, so names of different lengths still give
        // one element type, which the braced list needs.
        for (const auto& [name, progress] :
             {std::pair("empty", 0.0f), std::pair("half", 0.45f), std::pair("full", 1.0f)}) {
            auto* bar = FindPart<TextProgressBar>(std::string("Contents/content_0/") + name);
            if (!bar) continue;
            bar->Init(500, 36, SpriteCache::GetSprite("progress_trough"),
                      SpriteCache::GetSprite("progress_green"), engine::ImageMode::Sliced,
                      engine::ImageMode::Sliced, -4, -4);
            // The bar takes the fraction and the text separately, so both must come from the same
            // value: 0.45 fills just under half and reads "45 / 100".
            bar->UpdateContents(progress, fmt::format("{:.0f} / 100", progress * 100));
        }
    }

    void ShowLabels() {
        if (auto* line = FindPart<PropertiesLine>("Contents/content_1/line"))
            line->SetText("Attack", "1.25K", "#3a2340ff", "#3f9f35ff");
        // Unlike its neighbours, this part is a bare node: the block is generated inside it
        // instead of being found there.
        if (engine::Node* node = FindPart("Contents/content_1/blocks"))
            DescriptionBlock::GenDescriptionBlock(
                "Long way home",
                "Every thousand steps of today heal the whole team a little, as long as at "
                "least one of its heroes still stands.",
                *node);
        if (auto* label = FindPart<IconLabel>("Contents/content_1/icon")) {
            label->Init(64, 250);
            // The icon and the text are fetched after Init and checked one by one, so a label that
            // lacks either still shows the other.
            if (label->Icon()) label->Icon()->SetSprite(SpriteCache::GetSprite("currency_icon_1"));
            if (label->Profession()) label->Profession()->SetText("Gems");
        }
        // The label is produced under the placeholder node, and may come back null. Its picture
        // has no accessor used here, so it is found by its path inside the label.
        if (engine::Node* place = FindPart("Contents/content_1/class"))
            if (ClassLabel* label = ClassLabel::Produce(*place)) {
                label->SetText("Swordsman");
                if (auto* icon = label->GetNode().Find<engine::Image>("bg/icon"))
                    icon->SetSprite(SpriteCache::GetSprite("icon_weapon_classify_l"));
            }
    }

    // Init comes before ReloadPages, and the callbacks are set on the model before it is moved
    // into the pager; after that the model must not be used again.
    void ShowPager() {
        auto* pager = FindPart<PageContainerView>("Contents/content_2");
        if (!pager) return;
        pager->Init();
        // 40 entries at 3 to a page make 14 pages, the last with a single entry, so the end of the
        // range is uneven on purpose of the numbers: 13 * 3 = 39.
        PageModel model{.totalDataCount = 40, .dataInOnePage = 3, .numInOnePage = 10};
        model.selectedColor = "#E2651FFF";
        // One handler serves reloading and both directions, because it reads the current page from
        // the pager instead of counting moves. It captures the pointer by value, as the local
        // variable is gone when it runs later. Without content it does nothing, and without page
        // data it writes "Page 0".
        model.onReload = model.onMoveLeft = model.onMoveRight = [pager] {
            if (auto* text = pager->Content() ? pager->Content()->Find<engine::Text>("text") : nullptr)
                text->SetText(
                    fmt::format("Page {}", pager->PageIndexData() ? pager->PageIndexData()->pageNum : 0));
        };
        pager->ReloadPages(std::move(model));
    }

    // Shortens the path for the parts under "night"; like FindPart it can return null, so callers
    // check.
    template <class T>
    T* More(const std::string& name) {
        return FindPart<T>("Contents/content_4/night/" + name);
    }

    // Each block sets sizes through Init before it hands over contents. Amounts such as "86.4K"
    // are ready-made strings here, whereas "gains" gets raw numbers by currency.
    void ShowMore() {
        const auto find = [](const char* name) { return SpriteCache::GetSprite(name); };
        if (auto* avatar = More<AvatarBar>("avatar")) {
            avatar->Init();
            avatar->UpdateContents(find("hero_avatar_2"), "Wanderer", "24", 0.6f);
        }
        if (auto* button = More<CurrencyButton>("currency")) {
            button->Init(140, 46);
            button->UpdateContents(find("currency_icon_1"), "1,250", CurrencyButton::ButtonType::Add);
        }
        if (auto* button = More<CurrencyButtonPulldown>("pulldown")) {
            button->Init(170, 46);
            button->UpdateContents(find("currency_icon_3"), "86.4K", find("btn_pulldown_m"));
        }
        if (auto* button = More<ExtendCurrencyButton>("square")) {
            button->Init(90);
            button->UpdateContents(find("currency_icon_4"), "312K");
        }
        if (auto* gains = More<CurrencyIconWithTextListView>("gains")) {
            gains->Init({140, 40}, {6, 4}, 2, 2, 26);
            gains->UpdateContents(
                {{CurrencyType::GEM, 50}, {CurrencyType::ENERGY, 1200}, {CurrencyType::COIN, 5}});
        }
        if (auto* price = More<StrikeThroughText>("oldPrice")) {
            price->OnActivate();
            price->SetFontSize(32);
            price->SetText("1,200");
        }
        if (auto* bar = More<ItemButtonsBar>("buttons"))
            bar->Init({ViewItemType::Home, ViewItemType::Hero, ViewItemType::Adventure, ViewItemType::Pet},
                      {.itemButtonWidth = 104,
                       .itemButtonHeight = 104,
                       .itemButtonSpace = 12,
                       .bgSprite = find("row_things"),
                       .bgSelectedSprite = find("row_things_chosen"),
                       .iconOffset = {14, 14, 14, 14}});
        ShowLists();
    }

    void ShowLists() {
        // The models are shared with the view through Init, so UpdateContents needs no argument.
        // They are complete before Init is called.
        if (auto* classes = More<ClassButtonSelectionListView>("classes")) {
            auto models = std::make_shared<ClassButtonSelectionListView::ViewModels>();
            // Counts from 1 because the sprite names do: class_icon_1 to class_icon_6. Number 2
            // gets the other background, so one button stands out as chosen.
            for (int i = 1; i <= 6; ++i)
                models->push_back(
                    {.icon = SpriteCache::GetSprite(fmt::format("class_icon_{}", i)),
                     .bg = SpriteCache::GetSprite(i == 2 ? "btn_classify_cube_hit" : "btn_classify_cube")});
            classes->Init(models, 60);
            classes->UpdateContents();
        }
        if (auto* pairs = More<PropertyGroupListView>("pairs")) {
            pairs->Init(560, 50, 2);
            PropertyGroupViewModel pair{.fontSize = 24, .leftWidth = 150, .rightWidth = 110};
            pair.leftAnchor = engine::TextAlignment::MiddleLeft;
            pair.rightAnchor = engine::TextAlignment::MiddleRight;
            pair.leftContent = "Attack";
            pair.rightContent = "1,284";
            // The list holds four copies of `pair`, so its fields have to be set before this line.
            pairs->UpdateContent({pair, pair, pair, pair});
        }
        auto* news = More<HorizontalSkipSlideScroll>("news");
        auto* assets = engine::Engine::Current().GetAssets();
        // Leaves the method, not just a block, so widgets added below would be skipped whenever
        // the list or the assets are absent. Put them above.
        if (!news || !assets) return;
        // The id "news" must equal what News::GetLayoutIDBySection returns. The template and the
        // data source are both in place before ReloadData asks for cells.
        news->OnRegisterCells("news", assets->FindTemplate("GalleryListHeader"));
        news->Init(&m_news);
        news->ReloadData();
    }

    // Three announcements.
    struct News : HorizontalSkipSlideLayoutData {
        int GetLayoutSectionCount() override { return 1; }
        // Must match the length of TEXTS below, which is indexed without a check: 3 entries allow
        // indexes 0 to 2.
        int GetLayoutIndexBySectionCount(int) override { return 3; }
        std::string GetLayoutIDBySection(int) override { return "news"; }
        void OnElementMoveUpdate(int, int index, engine::Node& element) override {
            constexpr const char* TEXTS[] = {"A new hero has come", "Double energy today",
                                             "The fair is open"};
            if (auto* text = element.Find<engine::Text>("text")) text->SetText(TEXTS[index]);
        }
        engine::Vec2 GetLayoutElementSize(int) override { return {500, 60}; }
        engine::Canvas* GetHandleCanvas() override { return nullptr; }
    };

    // A member and not a local of ShowLists, since the list is given its address and may ask it
    // for cells after that method has returned. It has to be declared after News.
    News m_news;
    GalleryPlayer m_player;
};

// Registers the page under its name while static objects are constructed, so no code has to call
// it.
static const engine::RegisterComponent s_widgetGallery =
    engine::ComponentFields<WidgetGallery>("WidgetGallery");

}  // namespace game
