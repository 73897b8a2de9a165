/*
 * Shows the newcomer gifts as a row of day tabs, with the rewards of the selected day below. Each
 * choice goes through Select, which redraws the tabs, remembers the gift in m_gift and lets
 * UpdateReward fill the lower part. The button hands m_gift to NewcomerRewards, and the page draws
 * itself again when the message about the collection arrives.
 */
#include <algorithm>

#include "app/texts.h"
#include "assets/item_icons.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "quests/newcomer_rewards.h"
#include "quests/page_paths.h"
#include "ui/base_page.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/items_layout_view.h"
#include "ui/page_manager.h"

namespace game {
namespace {

using Icon = ItemStarIconWithBackgroundView;

constexpr int DAYS = 7;
constexpr const char* BUTTON = "content/back/collectionButton";
constexpr engine::Color GREY{128, 128, 128, 255}, WHITE{255, 255, 255, 255};

// A reward for which no icon can be made is left out, so the list may be shorter than the gift's
// rewards, or empty. Callers have to check before they take the first one.
ItemsLayoutView::ItemModels MakeIcons(const NewbeeRewardModel& gift) {
    ItemsLayoutView::ItemModels icons;
    for (const CommonItemModel& reward : gift.GetRewards())
        if (const auto icon =
                ItemIcons::GenerateItemViewModelFromItemType(reward.type, reward.id, reward.count))
            icons.push_back(*icon);
    return icons;
}

}  // namespace

// One day: what it brings most of all, and whether the player has it already.
class NewbeeTabButton : public BaseView {
  public:
    void UpdateContent(const NewbeeRewardModel& gift, bool isSelected) {
        SetText("Text", GetText("award.signIn.name", gift.id));
        // Being selected wins over being collected: a collected day that is selected gets the
        // selected look, and the "done" part still marks it.
        if (auto* ground = GetNode().Get<engine::Image>())
            ground->SetSprite(SpriteCache::GetSprite(isSelected         ? "newbee_day_today"
                                                     : gift.isCollected ? "newbee_day_done"
                                                                        : "newbee_day"));
        ShowPart("done", gift.isCollected);
        const auto icons = MakeIcons(gift);
        auto* icon = GetNode().Find<engine::Image>("gift");
        if (icon && !icons.empty()) icon->SetSprite(icons.front().Icon);
    }
};

// The gifts of the player's first days. It opens, as each day does, on the first one that he hasn't
// collected.
class NewbeeRewardPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::NewbeeReward; }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        for (int place = 0; place < DAYS; ++place)
            BindClick(GetTabPath(place), [this, place] { Select(place); });
        BindClick(BUTTON, [this] {
            // Empty until Select has found a gift, for instance while the list has none.
            if (m_gift) player<NewcomerRewards>().Collect(m_gift);
        });
        // After a collection the same day stays selected, now drawn as collected. A new day
        // instead moves on to the first gift that is still waiting.
        Listen<&NewbeeRewardPage::OnCollected>(MessageType::View_NewbeeReward_Collected);
        Listen<&NewbeeRewardPage::SelectNext>(MessageType::Day_Changed);
        SelectNext();
    }
    void ClosePage() override { PageManager::ClosePage(PagePaths::NewbeeReward); }

  private:
    // Places count from 0, so the seven tabs are Button0 to Button6.
    static std::string GetTabPath(int place) { return fmt::format("content/back/day/Button{}", place); }
    void OnCollected() { Select(m_selected); }

    void SelectNext() {
        const auto& gifts = player<NewcomerRewards>().GetGifts();
        const auto first =
            std::ranges::find(gifts, false, [](const auto& gift) { return gift->isCollected; });
        // With the first three gifts collected, the search stops at place 3, the fourth tab. If
        // none is left, or there are no gifts at all, place 0 is taken.
        Select(first == gifts.end() ? 0 : int(first - gifts.begin()));
    }

    void Select(int selected) {
        m_selected = selected;
        const auto& gifts = player<NewcomerRewards>().GetGifts();
        // Bounded by both numbers: with five gifts the last two tabs aren't touched, and gifts
        // beyond the seventh have no tab.
        for (int place = 0; place < std::min(DAYS, int(gifts.size())); ++place)
            if (auto* tab = FindPart<NewbeeTabButton>(GetTabPath(place)))
                tab->UpdateContent(*gifts[size_t(place)], place == selected);
        // Keeps the index below within the list, which also covers an empty one.
        if (selected >= int(gifts.size())) return;
        m_gift = gifts[size_t(selected)];
        UpdateReward();
    }

    void UpdateReward() {
        SetText("content/back/desc", GetText(fmt::format("award.signIn.desc.{}", m_gift->id)));
        ShowPart("content/back/collectioned", m_gift->isCollected);
        // Collected gifts lose the button. One that isn't open yet keeps it in grey, and a click
        // still goes to Collect.
        if (engine::Node* button = FindPart(BUTTON)) {
            button->SetActive(!m_gift->isCollected);
            if (auto* ground = button->Get<engine::Image>())
                ground->SetColor(m_gift->IsOpen() ? WHITE : GREY);
        }
        ItemsLayoutView::ItemModels icons = MakeIcons(*m_gift);
        if (icons.empty()) return;
        if (auto* main = FindPart<Icon>("content/back/rewards/bigReward")) {
            // The view outlives a change of day, so its measures are set once and just the
            // contents change.
            if (!main->IsInited()) main->Init({104, 104, 24, 24, 5, 0});
            Icon::InteractiveEvent(icons.front(), *main);
            main->UpdateContents(icons.front());
        }
        // The first reward has the big place, so the small ones show the rest: of three rewards,
        // two.
        icons.erase(icons.begin());
        if (auto* others = FindPart<ItemsLayoutView>("content/back/rewards/reward"))
            others->UpdateLayoutContent(icons, {70, 70, 14, 16, 3, 3});
    }

    int m_selected = 0;
    NewcomerRewards::Gift m_gift;
};

static const engine::RegisterComponent s_newbeeTabButton =
    engine::ComponentFields<NewbeeTabButton>("NewbeeTabButton");
static const engine::RegisterComponent s_newbeeRewardPage =
    engine::ComponentFields<NewbeeRewardPage>("NewbeeRewardPage");
static const Door s_gifts(Place::NewcomerGifts, [] { PageManager::OpenPage(PagePaths::NewbeeReward); });

}  // namespace game
