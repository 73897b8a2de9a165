#include <memory>

#include "app/count_down.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "battle/views/team_member_grid.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "explore/explore_teams.h"
#include "explore/page_paths.h"
#include "heroes/hero_controller.h"
#include "proto/explore_config.pb.h"
#include "ui/alerts/common_alert.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *RECALL = "content/recallBtn", *RECALL_QUESTION = "CommonAlert";

}  // namespace

// Who is away on a journey, and for how long; the player can call them back. It closes when they are home.
class ExploreTaskDetailPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::ExploreTaskDetail; }

    // "ExploreId"
    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_task = player<ExploreController>().GetExploreTaskModel(uiParams.Get<int32_t>("ExploreId"));
        if (!m_task || !m_task->IsExploring()) return ClosePage();
        UpdateContent();
    }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Repeat<&ExploreTaskDetailPage::TimerText>(Util::COUNT_DOWN_EVERY);
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        BindClick(RECALL, [this] { AskToRecall(); });
    }

    ButtonCom* closeButton() override { return FindPart<ButtonCom>("content/close"); }
    void ClosePage() override {
        CommonAlert::CloseAlert(RECALL_QUESTION);
        PageManager::ClosePage(PagePaths::ExploreTaskDetail);
    }

  private:
    void UpdateContent() {
        SetText("content/title", ExploreController::GetExploreTaskName(m_task->exploreId));
        if (auto* scene = FindPart<engine::Image>("content/scene"))
            scene->SetSprite(SpriteCache::GetSprite(fmt::format("adventure_area_{}", m_task->areaId)));
        const auto* row = m_task->config();
        if (auto* rank = FindPart<engine::Image>("content/tag/icon"); rank && row)
            rank->SetSprite(
                SpriteCache::GetSprite(ExploreController::GetExploreTaskRankIconName(row->explorerank())));
        ShowHeroes();
        TimerText();
    }

    // Somebody may have left the player meanwhile.
    void ShowHeroes() {
        int shown = 0;
        const auto findCell = [&] {
            return root()->Find<TeamMemberCellView>(fmt::format("content/heroList/hero_{}", shown));
        };
        for (const int32_t id : m_task->heroList) {
            const HeroModel* hero = player<HeroController>().GetHeroModelByConfigID(id);
            TeamMemberCellView* cell = hero ? findCell() : nullptr;
            if (!cell) continue;
            cell->GetNode().SetActive(true);
            cell->UpdateContent(MakeTeamMember(*hero));
            ++shown;
        }
        for (; TeamMemberCellView* cell = findCell(); ++shown) cell->GetNode().SetActive(false);
    }

    void TimerText() {
        if (!m_task) return;
        if (!m_task->IsExploring()) return ClosePage();
        SetText("content/exploring/time", Util::ToCountDownFormatString(m_task->GetSecondsLeft()));
    }

    void AskToRecall() {
        CommonAlertModel question;
        question.title = GetText("adventure.recall.title");
        question.desc = GetText("adventure.recall.desc");
        question.leftBtnText = GetText("adventure.recall.btn.cancel");
        question.rightBtnText = GetText("adventure.recall.btn.confirm");
        question.leftAction = [] { CommonAlert::CloseAlert(RECALL_QUESTION); };
        question.isLeftGreen = true;
        question.rightAction = [self = engine::Ref(this)] {
            if (!self) return;
            const auto task = self->m_task;
            self->ClosePage();
            player<ExploreController>().RecallExploreTeam(task->exploreId);
        };
        CommonAlert::OpenAlert(question, RECALL_QUESTION);
    }

    std::shared_ptr<ExploreTaskModel> m_task;
};

static const engine::RegisterComponent s_exploreTaskDetailPage =
    engine::ComponentFields<ExploreTaskDetailPage>("ExploreTaskDetailPage");

}  // namespace game
