#include "account/social_user_model.h"
#include "app/app_state.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "tournament/season_models.h"
#include "tournament/tournament_calls.h"
#include "tournament/tournament_identifies.h"
#include "tournament/views/league_dropdown.h"
#include "tournament/views/tournament_boxes.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"
#include "ui/collection/scroll_to_row.h"
#include "ui/pager/server_pages.h"
#include "ui/widgets/dropdown_com.h"
#include "ui/widgets/player_row.h"

namespace game {
namespace {

using Id = TournamentIdentifies;

constexpr int PLAYERS_ON_A_PAGE = 10;
constexpr const char *SEASONS = "type/seasonDropdown", *LEAGUES = "type/stageDropdown";

struct TournamentRankAlertModel : BaseAlertComModel {
    TournamentSeasonConfigModel config;
    std::vector<TournamentPlayerModel> players;
    std::string currentBracketID;
    int page = 1, pageCount = 0;
    bool isPast = false;
    int userRank = -1;

    void Take(const Message& answer) {
        players = answer.Get<std::vector<TournamentPlayerModel>>(Id::PLAYERS_ID);
        const int ranked = std::max(answer.Get<int32_t>(Id::TOTAL_DATA_COUNT), 0);
        pageCount = ranked / PLAYERS_ON_A_PAGE + (ranked % PLAYERS_ON_A_PAGE > 0 ? 1 : 0);
        isPast = !answer.Has(Id::BRACKET_SELECT_ID);
        if (!isPast) currentBracketID = answer.Get<std::string>(Id::BRACKET_SELECT_ID);
    }
};

}  // namespace

// A player of the ranking. Champions of past seasons have the season in place of a rank, and their power in
// place of points.
class TournamentRankCellView : public PlayerRow {
  public:
    void UpdateContents(const TournamentPlayerModel& ranked, int rank, bool isPast) {
        ShowPlayer(SocialUserModel(ranked, SocialUserModel::DataType::Tournament), false,
                   [ranked] { OpenTournamentPlayer(ranked); });
        const bool hasSeason = isPast && !ranked.seasonID.empty();
        const auto medal = hasSeason ? nullptr : IconLookups::GetRangeTopThreeSprite(rank);
        if (auto* image = GetNode().Find<engine::Image>("rangeFront")) image->SetSprite(medal);
        ShowPart("rangeFront", medal != nullptr);
        ShowPart("range", !medal);
        SetText("range/Text", hasSeason ? ranked.seasonID : std::to_string(rank));
        ShowPart("stageImage", !isPast);
        ShowPart("powerImage", isPast);
        SetText("scoreText", isPast ? ranked.power.ToString() : std::to_string(ranked.score));
    }
};

// The ranking of any league of this season, and the champions of past ones, page by page.
class TournamentRank : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&TournamentRank::OnRanking>(MessageType::Model_Tournament_GetCurrentRankingsSuccess,
                                           MessageType::Model_Tournament_GetPastRankingsSuccess);
    }

    void UpdateContents() override {
        const auto shown = GetModel<TournamentRankAlertModel>();
        if (!shown) return;
        SetText("rankInfo/rankText", shown->userRank < 0 ? "—" : std::to_string(shown->userRank));
        ShowChoices(*shown);
        m_pages.Show(GetNode(), shown->page, shown->pageCount);
        Run(m_rows.Show(GetNode(), int(shown->players.size())));
        Run(ScrollToRow(FindPart<CollectionView>("CollectionView"), FindOwnRow(shown->players)));
    }

  private:
    // 0, where each page begins, without him.
    static int FindOwnRow(const std::vector<TournamentPlayerModel>& players) {
        const std::string& own = AppState::CurrentUserContext()->model().shortId;
        const auto found = std::ranges::find(players, own, &TournamentPlayerModel::shortID);
        return found == players.end() ? 0 : int(found - players.begin());
    }

    void ShowChoices(const TournamentRankAlertModel& shown) {
        auto *seasons = FindPart<DropdownCom>(SEASONS), *leagues = FindPart<DropdownCom>(LEAGUES);
        if (!seasons || !leagues) return;
        leagues->GetNode().SetActive(!shown.isPast);
        if (!seasons->GetOptions().empty()) return;
        const auto image = SpriteCache::GetSprite("bg_select_frame_m");
        seasons->SetOptions(
            {{GetText("tournament.rank.currentRank"), image}, {GetText("tournament.rank.pastRank"), image}});
        seasons->SetValue(0);
        OfferLeagues(*leagues, shown.config, shown.currentBracketID);
        seasons->GetOnValueChanged().Add([this](int value) { Ask(1, value == 1); });
        leagues->GetOnValueChanged().Add([this](int value) {
            const auto model = GetModel<TournamentRankAlertModel>();
            if (!model || size_t(value) >= model->config.bracketList.size()) return;
            model->currentBracketID = model->config.bracketList[size_t(value)].bracketID;
            Ask(1, false);
        });
    }

    void Ask(int page, bool isPast) {
        const auto shown = GetModel<TournamentRankAlertModel>();
        if (!shown) return;
        m_wantedPage = page;
        if (isPast)
            player<TournamentCalls>().RequestTournamentGetPastRankings(page);
        else
            player<TournamentCalls>().RequestTournamentGetCurrentRankings(shown->currentBracketID, page);
    }
    void OnRanking(Message& answer) {
        if (const auto shown = GetModel<TournamentRankAlertModel>()) {
            shown->Take(answer);
            shown->page = m_wantedPage;
        }
        UpdateContents();
    }

    int m_wantedPage = 1;  // the one that was asked for last
    ServerPages m_pages{[this](int page) {
        if (const auto shown = GetModel<TournamentRankAlertModel>()) Ask(page, shown->isPast);
    }};
    RowList m_rows{{.cell = "TournamentRankCellView", .height = 98, .space = 8},
                   RowList::FillWith<TournamentRankCellView>([this](auto& cell, int row) {
                       const auto shown = GetModel<TournamentRankAlertModel>();
                       if (shown && size_t(row) < shown->players.size())
                           cell.UpdateContents(shown->players[size_t(row)],
                                               (shown->page - 1) * PLAYERS_ON_A_PAGE + row + 1,
                                               shown->isPast);
                   })};
};

int GetRankingPage(int userRank) { return std::max(userRank - 1, 0) / PLAYERS_ON_A_PAGE + 1; }

void OpenTournamentRank(const Message& answer, const TournamentSeasonConfigModel& season, int userRank) {
    auto shown = std::make_shared<TournamentRankAlertModel>();
    shown->config = season;
    shown->userRank = userRank;
    shown->page = GetRankingPage(userRank);
    shown->Take(answer);
    AlertPageModel alert{.title = GetText("tournament.rank"), .range = {0, 0, 690, 1140}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "TournamentRank";
    alert.model = std::move(shown);
    BaseAlert::ShowAlert(std::move(alert), AlertTagIdentifies::TOURNAMENT_RECORDS);
}

static const engine::RegisterComponent s_tournamentRankCellView =
    engine::ComponentFields<TournamentRankCellView, CollectionReusableView>("TournamentRankCellView");
static const engine::RegisterComponent s_tournamentRank =
    engine::ComponentFields<TournamentRank>("TournamentRank");

}  // namespace game
