/*
 * Draws the reward ladder of the pass, one row for each level, with a free gift, a paid gift and a
 * piece of the progress line. PassRewardsContentView fetches the table rows and has a RowList fill
 * the cells; a cell passes each gift to a PassRewardItemView, which works out whether it is
 * locked, claimable or claimed. Claims go to PassController, and the messages listened to here
 * lead back to Reload, so the views keep no state of the claims themselves.
 */
#include <algorithm>

#include "app/texts.h"
#include "assets/item_icons.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/reward.h"
#include "proto/quests_config.pb.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "quests/views/pass_buy_level_page.h"
#include "storage/config_access.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"
#include "ui/collection/scroll_to_row.h"
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {
namespace {

using Icon = ItemStarIconWithBackgroundView;

constexpr const char *CLAIM_ALL = "bottomView/receiveBtn", *ADD = "bottomView/addBtn";
constexpr float ROW_HEIGHT = 120, ROW_SPACE = 6;
constexpr engine::Color NOTHING_LEFT{128, 128, 128, 255}, CAN_CLAIM{255, 255, 255, 255};

// How much of the line beside a level is filled. Its badge stands in the middle: half of the line leads to
// it, and half to the next one. Only before the first badge there is no other line.
float GetProgress(const PassModel& pass, int32_t level) {
    const int32_t reached = pass.Level();
    const float share = float(pass.Exp()) / PassDefines::PER_LEVEL_POINT;
    // At the last level the whole ladder is full, whatever points are left over.
    if (reached == PassDefines::MAX_LEVEL || level < reached) return 1;
    if (level == reached) return std::min(share + 0.5f, 1.0f);
    // Reached is 0 here. The half line before the first badge has to hold a whole level's points,
    // so a share of 0.7 fills 0.35, and a full share ends at the badge.
    if (level == 1) return share / 2;
    return level == reached + 1 ? std::max(share - 0.5f, 0.0f) : 0;
}

// Currencies and chests have names; other rewards get an empty one.
std::string GetRewardName(const CommonItemModel& reward) {
    if (reward.type == RewardTypeIdentifies::CURRENCY_TYPE) return ItemIcons::GetCurrencyName(reward.id);
    // Looked up by id alone, so a row found here counts only once the type says that it is a
    // chest.
    const auto* chest = GetConfig<Torvane::Game::PBChestConfig>(reward.id);
    if (reward.type != RewardTypeIdentifies::CHEST || !chest) return "";
    return GetText(fmt::format("chest.tips.name.{}", chest->tipsnum()));
}

}  // namespace

// One gift of a level, and the button that claims it once it is reached.
class PassRewardItemView : public BaseComponent {
  public:
    void UpdateContent(const PassModel& pass, int32_t level, bool isVip, const CommonItemModel& reward,
                       int rarity) {
        // The free gift is never locked. A paid one is, until the player owns the full pass,
        // however high his level.
        const bool isClaimed = pass.IsRewardClaimed(level, isVip), isLocked = isVip && !pass.IsVip;
        const bool canClaim = pass.Level() >= level && !isClaimed && !isLocked;
        ShowIcon(reward);
        if (auto* name = GetNode().Find<engine::Text>("name")) {
            name->SetText(GetRewardName(reward));
            // The name gives way to the button when the gift can be claimed, and stays away once
            // it has been.
            name->GetNode().SetActive(!canClaim && !isClaimed);
        }
        ShowPart("mask", isClaimed);
        ShowPart("lock", isLocked);
        ShowPart("btn", canClaim);
        // Below rarity 2 there is no light, at 2 the plain one, from 3 on the stronger one. A
        // claimed gift loses it.
        ShowPart("light", rarity >= 2 && !isClaimed);
        if (auto* light = GetNode().Find<engine::Image>("light"))
            light->SetSprite(SpriteCache::GetSprite(rarity >= 3 ? "bg_stele_light" : "bg_passport_light"));
        // Bound on each fill, with copies of level and side, because the same cell may later show
        // another level.
        BindClick("btn", [level, isVip] { player<PassController>().ReceivePassReward(level, isVip); });
    }

  private:
    void ShowIcon(const CommonItemModel& reward) {
        auto* icon = GetNode().Find<Icon>("icon");
        if (!icon) return;
        // The measures are set once, as the icon is kept when its cell is filled again.
        if (!icon->IsInited()) icon->Init({88, 88, 16, 18, 4, 4});
        // Chests have an icon maker of their own, which takes no count.
        const auto model =
            reward.type == RewardTypeIdentifies::CHEST
                ? ItemIcons::GenerateItemStarIcon_Pass_Chest(reward.id)
                : ItemIcons::GenerateItemViewModelFromItemType(reward.type, reward.id, reward.count);
        if (!model) return;
        Icon::InteractiveEvent(*model, *icon);
        icon->UpdateContents(*model);
    }
};

// A level of the pass: the gift for everyone, the one of the full pass, and the line that leads on.
class PassRewardsCellView : public CollectionViewCell {
  public:
    using Row = Torvane::Game::PBSeasonpassRewardConfig;

    void UpdateContent(const PassModel& pass, int32_t level, const Row& row) {
        UpdateGift("rewardNormal", pass, level, false,
                   {row.baserewardstype(), row.basererwarid(), row.baserewardnum()}, row.baserarity());
        UpdateGift("rewardVip", pass, level, true,
                   {row.payrewardstype(), row.payrerwardid(), row.payrewardnum()}, row.payrarity());
        SetText("level/value", std::to_string(level));
        if (auto* badge = GetNode().Find<engine::Image>("level"))
            badge->SetSprite(SpriteCache::GetSprite(pass.Level() >= level ? "bg_passport_cycle_01"
                                                                          : "bg_passport_cycle_02"));
        engine::Node* line = GetNode().Find("progress");
        engine::Node* bar = GetNode().Find("progress/bar");
        // The bar is measured against the line, so both are needed.
        if (!line || !bar) return;
        const float progress = GetProgress(pass, level);
        bar->SetActive(progress > 0);
        bar->SetSize(engine::Axis::Vertical, progress * line->GetHeight());
    }

  private:
    void UpdateGift(const char* part, const PassModel& pass, int32_t level, bool isVip,
                    const CommonItemModel& reward, int rarity) {
        auto* view = GetNode().Find<PassRewardItemView>(part);
        if (!view) return;
        // Switched both ways on each fill: a cell that had no gift here before must show the part
        // again when its new level has one.
        view->GetNode().SetActive(reward.type > 0 && reward.id > 0);
        if (reward.type > 0 && reward.id > 0) view->UpdateContent(pass, level, isVip, reward, rarity);
    }
};

// The ladder of the season. It opens where the next gift waits.
class PassRewardsContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&PassRewardsContentView::Reload>(MessageType::Pass_Point_Update, MessageType::View_UpdateBadge,
                                                MessageType::Pass_Reset, MessageType::Pass_Expired);
        BindClick(CLAIM_ALL, [] { player<PassController>().ReceivePassRewards(); });
        BindClick(ADD, &OpenPassBuyLevelPage);
        // The rows have to be there before the list can scroll to one of them.
        Reload();
        // Levels count from 1 and rows from 0, so a gift waiting at level 5 scrolls to row 4.
        Run(ScrollToRow(FindPart<CollectionView>("CollectionView"),
                        player<PassController>().FindNextGiftLevel() - 1));
    }

  private:
    void Reload() {
        // Fetched before the rows are shown, since filling a cell reads this list by index.
        m_levels = player<PassController>().GetPass().GetRewardConfigs();
        // Levels can be bought only while a season runs.
        ShowPart(ADD, player<PassController>().IsValid());
        Run(m_rows.Show(GetNode(), int(m_levels.size())));
        // It stays a button even when nothing waits: then it tells so.
        if (auto* button = GetNode().Find<engine::Image>(CLAIM_ALL))
            button->SetColor(player<PassController>().CanReceivePassRewards() ? CAN_CLAIM : NOTHING_LEFT);
    }

    // Pointers to the table's rows, which this view doesn't own; the entry at index 0 belongs to
    // level 1.
    std::vector<const PassRewardsCellView::Row*> m_levels;
    // Asks for the pass at each fill, so that a cell scrolled into view later shows the level and
    // claims of that moment.
    RowList m_rows{{.cell = "PassRewardsCellView", .height = ROW_HEIGHT, .space = ROW_SPACE},
                   RowList::FillWith<PassRewardsCellView>([this](auto& cell, int row) {
                       cell.UpdateContent(player<PassController>().GetPass(), row + 1,
                                          *m_levels[size_t(row)]);
                   })};
};

static const engine::RegisterComponent s_passRewardItemView =
    engine::ComponentFields<PassRewardItemView>("PassRewardItemView");
static const engine::RegisterComponent s_passRewardsCellView =
    engine::ComponentFields<PassRewardsCellView, CollectionReusableView>("PassRewardsCellView");
static const engine::RegisterComponent s_passRewardsContentView =
    engine::ComponentFields<PassRewardsContentView>("PassRewardsContentView");

}  // namespace game
