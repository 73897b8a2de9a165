#include <array>

#include "analytics/analytics_manager.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "mail/views/forum.h"
#include "player/feature_gates.h"
#include "settings/views/setting_alerts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

constexpr int LAST_LEVEL = 25;  // the home screen's own button is there up to this level

// A question, and where the forum answers it.
struct Topic {
    const char *icon, *desc;
    int32_t forumId;
};
constexpr std::array<Topic, 5> TOPICS{{{"bg_tuturial_01", "tutorial.desc.1.step.desc", 2},
                                       {"bg_tuturial_02", "tutorial.desc.2.step.desc", 3},
                                       {"bg_tuturial_03", "tutorial.desc.3", 6},
                                       {"bg_tuturial_04", "tutorial.desc.4", 7},
                                       {"bg_tuturial_05", "tutorial.desc.5", 8}}};

}  // namespace

// One topic with its picture.
class FaqCellView : public CollectionViewCell {
  public:
    void UpdateContent(const Topic& topic, int number) {
        if (auto* icon = GetNode().Find<engine::Image>("icon"))
            icon->SetSprite(SpriteCache::GetSprite(topic.icon));
        SetText("desc", GetText(topic.desc));
        BindClick([forumId = topic.forumId, number] {
            Forum::OpenForum(forumId);
            AnalyticsManager::LogFTUEEvent(AnalyticsFlags::tutorial_clicked,
                                           {{"id", std::to_string(number)}});
        });
    }
};

// The questions that new players ask.
class FaqContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Run(m_list.Show(GetNode(), int(TOPICS.size())));
    }

  private:
    RowList m_list{{.cell = "FAQCellView", .height = 120, .space = 12},
                   RowList::FillWith<FaqCellView>(
                       [](auto& cell, int row) { cell.UpdateContent(TOPICS[size_t(row)], row + 1); })};
};

// How the game is played, in a few words and with links to many.
class FaqContent : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        AnalyticsManager::LogFTUEEvent(AnalyticsFlags::FTUE_tutorial_clicked);
    }
    void UpdateContents() override {
        const bool hasOwnButton = player<FeatureGates>().IsFuctionOpen_FAQ();
        SetText("content/desc", hasOwnButton ? GetText("tutorial.desc.disappear", LAST_LEVEL)
                                             : GetText("tutorial.desc.choose"));
    }
};

void OpenFaq() {
    AlertPageModel alert{.title = GetText("tutorial.name"), .range = {0, 0, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "FAQContent";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::FAQ_BOX);
}

static const engine::RegisterComponent s_faqCellView =
    engine::ComponentFields<FaqCellView, CollectionReusableView>("FaqCellView");
static const engine::RegisterComponent s_faqContentView =
    engine::ComponentFields<FaqContentView>("FaqContentView");
static const engine::RegisterComponent s_faqContent = engine::ComponentFields<FaqContent>("FaqContent");
static const Door s_howToPlay(Place::HowToPlay, &OpenFaq);

}  // namespace game
