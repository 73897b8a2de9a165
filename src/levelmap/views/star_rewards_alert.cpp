#include "levelmap/views/star_rewards_alert.h"

#include <algorithm>
#include <vector>

#include "app/message.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "engine/base/text_values.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "levelmap/stage_progress.h"
#include "levelmap/star_rewards.h"
#include "levelmap/views/mail_reward_icon.h"
#include "player/rewards.h"
#include "proto/levelmap_config.pb.h"
#include "rewards/views/get_reward_page.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

using Torvane::Game::PBStageStarAwardConfig;

constexpr RowList::Look ROWS{.cell = "StarRewardCell", .height = 140, .space = 12};
constexpr float DONE_ALPHA = 0.6f;

struct StarRewardsModel : BaseAlertComModel {
    explicit StarRewardsModel(int32_t difficulty) : difficulty(difficulty) {}
    int32_t difficulty;
};

std::vector<MailRewardModel> GetRewards(const PBStageStarAwardConfig& gift) {
    std::vector<MailRewardModel> rewards;
    const Column ids(gift.rewardids());
    const Column amounts(gift.rewardnums());
    for (const auto& type : Column(gift.rewardtypes()))
        rewards.push_back({std::to_string(ids.Get(type.key())), type.value(), amounts.Get(type.key())});
    return rewards;
}

// What he can take comes first, then what he works towards, and last what he has had.
int GetRank(const PBStageStarAwardConfig& gift) {
    const StarRewards& rewards = player<StarRewards>();
    return rewards.CanClaim(gift.stagestarawardid())      ? 0
           : rewards.IsCollected(gift.stagestarawardid()) ? 2
                                                          : 1;
}

}  // namespace

// One gift: the stars that it needs, what is in it, and the way to get it.
class StarRewardCell : public CollectionViewCell {
  public:
    void UpdateContent(const PBStageStarAwardConfig& gift) {
        m_reward = gift.stagestarawardid();
        const int rank = GetRank(gift);
        const int32_t stars = player<StageProgress>().GetTotalStars(gift.stagedifficultylevel());
        SetText("progress/Text", fmt::format("{}/{}", std::min(stars, gift.needstars()), gift.needstars()));
        if (auto* progress = GetNode().Find<engine::Slider>("progress"))
            progress->SetValue(std::min(
                player<Rewards>().GetPercentOfRewards(gift.needstars(), gift.stagedifficultylevel()), 1.0f));
        ShowRewards(GetRewards(gift));
        ShowPart("ready", rank == 0);
        ShowPart("claim", rank == 0);
        ShowPart("done", rank == 2);
        if (auto* group = GetNode().Get<engine::CanvasGroup>()) group->SetAlpha(rank == 2 ? DONE_ALPHA : 1);
    }

    void OnActivate() override {
        CollectionViewCell::OnActivate();
        BindClick("claim", [this] { player<StarRewards>().ClaimStarReward(m_reward); });
    }

  private:
    void ShowRewards(const std::vector<MailRewardModel>& rewards) {
        const engine::Node* icons = GetNode().Find("icons");
        for (int i = 0; icons && i < icons->GetChildCount(); ++i) {
            const bool isThere = i < int(rewards.size());
            icons->GetChild(i)->SetActive(isThere);
            auto* icon = icons->GetChild(i)->Get<MailRewardIcon>();
            if (icon && isThere) icon->Updatecontent(rewards[size_t(i)], true);
        }
    }

    int32_t m_reward = 0;
};

// All gifts for the stars of one difficulty.
class StarRewardsAlert : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&StarRewardsAlert::OnChanged>(MessageType::View_UpdateMaprewards_Models);
    }

    void UpdateContents() override {
        const auto shown = GetModel<StarRewardsModel>();
        if (!shown) return;
        m_gifts.clear();
        for (const PBStageStarAwardConfig& gift : GetAllConfigs<PBStageStarAwardConfig>())
            if (gift.stagedifficultylevel() == shown->difficulty) m_gifts.push_back(&gift);
        std::ranges::stable_sort(m_gifts, {}, [](const auto* gift) { return GetRank(*gift); });
        Run(m_rows.Show(GetNode(), int(m_gifts.size())));
    }

  private:
    void OnChanged(Message& message) {
        UpdateContents();
        std::vector<CommonItemModel> rewards;
        if (const auto* gift = GetConfig<PBStageStarAwardConfig>(message.Get<int32_t>("id")))
            for (const MailRewardModel& reward : GetRewards(*gift))
                rewards.push_back(
                    {reward.type, engine::ReadNumber<int32_t>(reward.itemID).value_or(0), reward.count});
        if (!rewards.empty()) GetRewardPage::Open(std::move(rewards));
    }

    std::vector<const PBStageStarAwardConfig*> m_gifts;
    RowList m_rows{ROWS, RowList::FillWith<StarRewardCell>(
                             [this](auto& cell, int row) { cell.UpdateContent(*m_gifts[size_t(row)]); })};
};

void OpenStarRewards(int32_t difficulty) {
    AlertPageModel alert{.title = GetText("stage.starRewards.title"), .range = {0, 0, 690, 1000}};
    alert.model = std::make_shared<StarRewardsModel>(difficulty);
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "StarRewardsAlert";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::STAR_REWARDS);
}

static const engine::RegisterComponent s_starRewardCell =
    engine::ComponentFields<StarRewardCell, CollectionReusableView>("StarRewardCell");
static const engine::RegisterComponent s_starRewardsAlert =
    engine::ComponentFields<StarRewardsAlert>("StarRewardsAlert");

}  // namespace game
