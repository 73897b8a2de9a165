/*
 * Lets the player pick a target level for the pass, and shows its price and the rewards on the way
 * there. The level he has is read when the page opens; from then on each button goes through
 * Choose, which limits the target, updates the price and has the rewards added up anew. Buy sends
 * the chosen target to PassController, and the page closes through the callback given along.
 */
#include "quests/views/pass_buy_level_page.h"

#include <algorithm>
#include <vector>

#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "proto/quests_config.pb.h"
#include "quests/page_paths.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/collection/cell_grid.h"
#include "ui/icons/item_icon_view.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr float ITEM_SIZE = 104, ITEM_SPACE = 20;

std::string Panel(const char* path) { return std::string("content/bottom_panel/") + path; }

// Adds a reward to the list, or to the entry that already has its type and id: 50 and then 30 of
// the same item become one entry of 80. A type of 0 or less means that the table has no reward
// there.
void MergeRewards(std::vector<ItemIconViewModel>& rewards, const ItemIconViewModel& added) {
    if (added.type <= 0) return;
    const auto same = std::ranges::find_if(
        rewards, [&](const auto& reward) { return reward.type == added.type && reward.id == added.id; });
    if (same == rewards.end())
        rewards.push_back(added);
    else
        same->value += added.value;
}

}  // namespace

// Levels of the season pass for gems: the player chooses how many, and sees what they bring him.
class PassBuyLevelPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PassBuyLevel; }
    ButtonCom* closeButton() override { return root()->Find<ButtonCom>("content/close"); }
    void ClosePage() override { PageManager::ClosePage(PagePaths::PassBuyLevel); }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        // The rule is applied to the target as it is at the click. It may step past either end,
        // because Choose brings the result back into range.
        const auto bind = [this](const char* path, auto choose) {
            BindClick(Panel(path), [this, choose] { Choose(choose(m_target)); });
        };
        bind("levelView/reduceBtn", [](int32_t level) { return level - 1; });
        bind("levelView/plusBtn", [](int32_t level) { return level + 1; });
        bind("levelView/maxBtn", [](int32_t) { return PassDefines::MAX_PURCHASE_LEVEL; });
        if (auto* buy = FindPart<CommonButton>(Panel("buyBtn"))) {
            buy->Init({.isAvailable = true, .isGreenBackgound = true});
            buy->SetTitle(GetText("pass.buyLevel.label.buyLevels"), 32, false);
            buy->OnClick().Add([this] { Buy(); });
        }
        // Has to be set before Choose, which takes the lowest target from it.
        m_current = player<PassController>().GetPass().Level();
        SetText("levelView/curLevel/value", m_current);
        Choose(m_current + 1);
    }

  private:
    // Hides the base class's method of the same name, so paths given here start at the bottom
    // panel.
    void SetText(const char* path, int32_t number) { BasePage::SetText(Panel(path), std::to_string(number)); }

    void Choose(int32_t target) {
        // At least one level must be bought: at level 7, a target of 7 is raised to 8. The min
        // keeps the lower bound from passing the upper one, which std::clamp doesn't allow.
        const int32_t lowest = std::min(m_current + 1, PassDefines::MAX_PURCHASE_LEVEL);
        m_target = std::clamp(target, lowest, PassDefines::MAX_PURCHASE_LEVEL);
        SetText("levelView/nextLevel/value", m_target);
        if (auto* buy = FindPart<CommonButton>(Panel("buyBtn")))
            buy->SetPrice(
                CurrencyPriceModel({{CurrencyType::GEM, player<PassController>().GetLevelPrice(m_target)}}),
                "FFFFFFFF", "EE6E24FF");
        UpdateRewards();
    }

    void UpdateRewards() {
        const PassModel& pass = player<PassController>().GetPass();
        const auto rows = pass.GetRewardConfigs();
        // Added up from nothing each time; otherwise a lower target would still show the rewards
        // of a higher one.
        m_rewards.clear();
        // Levels count from 1 and rows from 0. Going from level 3 to 5 adds levels 4 and 5, which
        // are rows 3 and 4. The level that he already has is left out, and a table shorter than
        // the target ends the loop early.
        for (int32_t level = m_current + 1; level <= std::min(m_target, int32_t(rows.size())); ++level) {
            const auto& row = *rows[size_t(level) - 1];
            MergeRewards(
                m_rewards,
                {.type = row.baserewardstype(), .id = row.basererwarid(), .value = row.baserewardnum()});
            // The paid side counts just for an owner of the full pass.
            if (pass.IsVip)
                MergeRewards(
                    m_rewards,
                    {.type = row.payrewardstype(), .id = row.payrerwardid(), .value = row.payrewardnum()});
        }
        // The cells read m_rewards by index while they are filled, so the list must be complete
        // before it is shown.
        if (engine::Node* panel = FindPart("content/bottom_panel"))
            Run(m_items.Show(*panel, int(m_rewards.size())));
    }

    void Buy() {
        // The callback holds nothing of this page and closes it by its path, so it doesn't depend
        // on the page object still being there.
        player<PassController>().BuyLevels(m_target, [] { PageManager::ClosePage(PagePaths::PassBuyLevel); });
    }

    int32_t m_current = 0, m_target = 0;  // levels
    std::vector<ItemIconViewModel> m_rewards;
    CellGrid m_items{
        {.cell = "ItemIconView", .size = {ITEM_SIZE, ITEM_SIZE}, .space = {ITEM_SPACE, ITEM_SPACE}},
        CellGrid::FillWith<ItemIconView>([this](auto& cell, int item) {
            cell.UpdateContent(m_rewards[size_t(item)], {ITEM_SIZE, ITEM_SIZE, 24, 24, 5, 17});
        })};
};

void OpenPassBuyLevelPage() {
    // From this level on there is no higher target to offer, so a tip appears instead of the page.
    if (player<PassController>().GetPass().Level() >= PassDefines::MAX_PURCHASE_LEVEL)
        return ShowTips("pass.tip.reachMaxPurchaseLevel");
    PageManager::OpenPage(PagePaths::PassBuyLevel);
}

static const engine::RegisterComponent s_passBuyLevelPage =
    engine::ComponentFields<PassBuyLevelPage>("PassBuyLevelPage");

}  // namespace game
