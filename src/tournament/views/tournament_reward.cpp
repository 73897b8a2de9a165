#include "app/message.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_model.h"
#include "tournament/season_models.h"
#include "tournament/tournament_calls.h"
#include "tournament/tournament_identifies.h"
#include "tournament/tournament_model.h"
#include "tournament/tournament_rules.h"
#include "tournament/views/league_dropdown.h"
#include "tournament/views/tournament_boxes.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"
#include "ui/icons/items_layout_view.h"
#include "ui/widgets/dropdown_com.h"

namespace game {
namespace {

using Id = TournamentIdentifies;

constexpr const char* LEAGUE_LIST = "type/stageDropdown";

struct TournamentRewardAlertModel : BaseAlertComModel {
    TournamentSeasonConfigModel config;
    std::vector<TournamentRewardModel> rewards;
    std::string currentBracketID, ownBracketID;
    int userRank = -1;

    // What he would get if the season ended now.
    bool IsOwn(size_t row) const {
        const TournamentRewardModel& reward = rewards[row];
        return currentBracketID == ownBracketID && userRank >= reward.startRank &&
               (userRank <= reward.endRank || row + 1 == rewards.size());
    }
    void Take(const Message& answer) {
        rewards = answer.Get<std::vector<TournamentRewardModel>>(Id::REWARDS_ID);
        currentBracketID = answer.Get<std::string>(Id::BRACKET_SELECT_ID);
    }
};

std::string DescribeRanks(const TournamentRewardModel& reward, bool isLast) {
    if (isLast) return fmt::format("{}~", reward.startRank);
    if (reward.startRank == reward.endRank) return std::to_string(reward.startRank);
    return fmt::format("{}-{}", reward.startRank, reward.endRank);
}

ItemsLayoutView::ItemModels ListIcons(const TournamentRewardModel& reward) {
    ItemsLayoutView::ItemModels icons;
    for (const int32_t gear : reward.gears) icons.push_back(ItemIcons::GenerateItemStarIcon_Gear(gear));
    for (const int32_t hero : reward.heros) icons.push_back(ItemIcons::GenerateItemStarIcon_Hero(hero));
    for (const auto& [currency, amount] : reward.currencys)
        icons.push_back(ItemIcons::GenerateItemStarIcon_Currency(currency, amount));
    for (const int32_t skin : reward.skins) icons.push_back(ItemIcons::GenerateItemStarIcon_Skins(skin));
    return icons;
}

}  // namespace

// What a range of ranks gets when the season ends.
class TournamentRewardCellView : public CollectionViewCell {
  public:
    void UpdateContents(const TournamentRewardModel& reward, bool isLast, bool isOwn) {
        ShowPart("own", isOwn);
        const auto medal = IconLookups::GetRangeTopThreeSprite(reward.startRank);
        if (auto* image = GetNode().Find<engine::Image>("rangeFront")) {
            image->SetSprite(medal);
            image->GetNode().SetActive(medal != nullptr);
        }
        if (auto* text = GetNode().Find<engine::Text>("rangeText")) {
            text->GetNode().SetActive(!medal);
            text->SetText(DescribeRanks(reward, isLast));
        }
        if (auto* icons = GetNode().Find<ItemsLayoutView>("rewardContent"))
            icons->UpdateLayoutContent(ListIcons(reward), {108, 108, 20, 24, 0, 4});
    }
};

// The rewards of a league, from the first rank to the last.
class TournamentReward : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&TournamentReward::OnRewards>(MessageType::Model_Tournament_GetRewardsInfoSuccess);
    }

    void UpdateContents() override {
        const auto shown = GetModel<TournamentRewardAlertModel>();
        if (!shown) return;
        SetText("type/seasonText",
                TournamentRules::GetSeasonName(
                    AppState::CurrentUserContext()->model().tournamentModel->currentSeasonID));
        auto* leagues = FindPart<DropdownCom>(LEAGUE_LIST);
        if (leagues && leagues->GetOptions().empty()) {
            OfferLeagues(*leagues, shown->config, shown->currentBracketID);
            leagues->GetOnValueChanged().Add([this](int league) { Ask(league); });
        }
        Run(m_rows.Show(GetNode(), int(shown->rewards.size())));
    }

  private:
    void Ask(int league) const {
        const auto shown = GetModel<TournamentRewardAlertModel>();
        if (shown && size_t(league) < shown->config.bracketList.size())
            player<TournamentCalls>().RequestTournamentGetRewardsInfo(
                shown->config, shown->config.bracketList[size_t(league)].bracketID);
    }
    void OnRewards(Message& answer) {
        if (const auto shown = GetModel<TournamentRewardAlertModel>()) shown->Take(answer);
        UpdateContents();
    }

    RowList m_rows{{.cell = "TournamentRewardCellView", .height = 140, .space = 8},
                   RowList::FillWith<TournamentRewardCellView>([this](auto& cell, int row) {
                       const auto shown = GetModel<TournamentRewardAlertModel>();
                       if (shown && size_t(row) < shown->rewards.size())
                           cell.UpdateContents(shown->rewards[size_t(row)],
                                               size_t(row) + 1 == shown->rewards.size(),
                                               shown->IsOwn(size_t(row)));
                   })};
};

void OpenTournamentReward(const Message& answer, const std::string& ownBracketID, int userRank) {
    auto shown = std::make_shared<TournamentRewardAlertModel>();
    shown->config = answer.Get<TournamentSeasonConfigModel>(Id::SEASON_INFO_ID);
    shown->ownBracketID = ownBracketID;
    shown->userRank = userRank;
    shown->Take(answer);
    AlertPageModel alert{.title = GetText("tournament.award"), .range = {0, 0, 690, 1140}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "TournamentReward";
    alert.model = std::move(shown);
    BaseAlert::ShowAlert(std::move(alert), AlertTagIdentifies::TOURNAMENT_REWARDS);
}

static const engine::RegisterComponent s_tournamentRewardCellView =
    engine::ComponentFields<TournamentRewardCellView, CollectionReusableView>("TournamentRewardCellView");
static const engine::RegisterComponent s_tournamentReward =
    engine::ComponentFields<TournamentReward>("TournamentReward");

}  // namespace game
