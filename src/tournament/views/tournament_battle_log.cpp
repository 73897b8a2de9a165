#include "account/social_user_model.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "player/user_model.h"
#include "tournament/season_models.h"
#include "tournament/tournament_identifies.h"
#include "tournament/tournament_model.h"
#include "tournament/tournament_rules.h"
#include "tournament/views/social_player_info.h"
#include "tournament/views/tournament_boxes.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"
#include "ui/widgets/player_row.h"

namespace game {
namespace {

struct TournamentBattleLogAlertModel : BaseAlertComModel {
    std::vector<TournamentRecordModel> records;
};

}  // namespace

void OpenTournamentPlayer(const TournamentPlayerModel& player) {
    BaseAlert::ShowAlert(SocialPlayerInfo::GenAlertPageModel(std::make_shared<SocialUserModel>(
                             player, SocialUserModel::DataType::Tournament)),
                         AlertTagIdentifies::TOURNAMENT_PLAYER_INFO);
}

// A fight: the opponent, who attacked whom, and what it has changed.
class TournamentBattleLogCellView : public PlayerRow {
  public:
    void UpdateContents(const TournamentRecordModel& record) {
        const TournamentRules& rules = player<TournamentRules>();
        const TournamentPlayerModel& enemy = rules.GetTournamentEnemyModel(record);
        ShowPlayer(SocialUserModel(enemy, SocialUserModel::DataType::Tournament), false,
                   [enemy] { OpenTournamentPlayer(enemy); });
        const bool hasAttacked =
            AppState::CurrentUserContext()->model().tournamentModel->IsSelf(record.attacker.tournamentID);
        const int32_t change = rules.GetTournamentRecordsUserScore(record);
        const bool hasWon = hasAttacked ? change > 0 : change >= 0;
        SetText("powerText", enemy.power.ToString());
        SetText("integralText", std::to_string(rules.GetTournamentUserModel(record).score));
        SetText(
            "resultText",
            fmt::format("<color={}>{}</color>\n<color=#a9a9ffff>{}</color>", hasWon ? "#7bce21" : "#ee6e24",
                        GetText(hasWon ? "tournament.battleLog.victory" : "tournament.battleLog.defeat"),
                        (change > 0 ? "+" : "") + std::to_string(change)));
        if (auto* side = GetNode().Find<engine::Image>("positionImage"))
            side->SetSprite(
                SpriteCache::GetSprite(hasAttacked ? "icon_weapon_classify_l" : "icon_armor_classify_l"));
    }
};

// The player's fights, those in which others attacked him among them.
class TournamentBattleLog : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<TournamentBattleLogAlertModel>();
        if (!shown) return;
        ShowPart("nothing", shown->records.empty());
        Run(m_rows.Show(GetNode(), int(shown->records.size())));
    }

  private:
    RowList m_rows{{.cell = "TournamentBattleLogCellView", .height = 104, .space = 8},
                   RowList::FillWith<TournamentBattleLogCellView>([this](auto& cell, int row) {
                       const auto shown = GetModel<TournamentBattleLogAlertModel>();
                       if (shown && size_t(row) < shown->records.size())
                           cell.UpdateContents(shown->records[size_t(row)]);
                   })};
};

void OpenTournamentBattleLog(const Message& answer) {
    auto shown = std::make_shared<TournamentBattleLogAlertModel>();
    shown->records = answer.Get<std::vector<TournamentRecordModel>>(TournamentIdentifies::RECORDS_ID);
    AlertPageModel alert{.title = GetText("tournament.battleLog.title"), .range = {0, 0, 690, 1140}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "TournamentBattleLog";
    alert.model = std::move(shown);
    BaseAlert::ShowAlert(std::move(alert), AlertTagIdentifies::TOURNAMENT_BATTLE_LOG);
}

static const engine::RegisterComponent s_tournamentBattleLogCellView =
    engine::ComponentFields<TournamentBattleLogCellView, CollectionReusableView>(
        "TournamentBattleLogCellView");
static const engine::RegisterComponent s_tournamentBattleLog =
    engine::ComponentFields<TournamentBattleLog>("TournamentBattleLog");

}  // namespace game
