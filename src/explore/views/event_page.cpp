#include "app/message_center.h"
#include "darkrush/dark_rush_controller.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "explore/page_paths.h"
#include "home/door.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "proto/darkrush_config.pb.h"
#include "storage/config_access.h"
#include "ui/base_page.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using Torvane::Game::PBBlackStageConfig;

constexpr const char *DARK_RUSH = "content/content/darkRush", *ADVENTURE = "content/content/adventure",
                     *LORD = "content/content/darkRush/view/lord";

}  // namespace

// Behind the portal of the home map: the ways to the dark rush and to the journeys.
class EventPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Event; }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&EventPage::OnLeaving>(MessageType::View_HomeMap_Clicked, MessageType::View_LevelMap_Clicked,
                                      MessageType::Battle_FightPrepare);
        Listen<&EventPage::OnStagesKnown>(MessageType::Model_UpdateEventConfig_Success);
        BindClick(DARK_RUSH, [] { player<DarkRushController>().Request_EventGet(); });
        BindClick(ADVENTURE, &OnAdventureBtnClick);
        const bool isOpen = player<FeatureGates>().IsFunctionOpen_Adventure();
        ShowPart(std::string(ADVENTURE) + "/arrow", isOpen);
        ShowPart(std::string(ADVENTURE) + "/lock", !isOpen);
        ShowLord();
        player<DarkRushController>().Request_EventUpdate();
    }
    void OnStart() override {
        if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
            bar->Show({CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::COIN});
    }

    void ClosePage() override {
        PageManager::ClosePage(PagePaths::Event);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_HomeMap_Clicked));
    }

  private:
    // Whoever rules the dark rush today waits on its card.
    void ShowLord() {
        const auto* stage = GetConfig<PBBlackStageConfig>(player<DarkRushController>().GetOpenStageID());
        auto* lord = FindPart<engine::CanvasFigure>(LORD);
        if (!stage || !lord) return;
        lord->SetSkeleton(engine::Engine::Current().GetAssets()->FindSkeleton(stage->blackstagebossbustname()));
        lord->GetFigure().Play("Idle", true);
    }
    void OnStagesKnown(Message&) { ShowLord(); }
    void OnLeaving(Message&) { PageManager::ClosePage(PagePaths::Event); }

    static void OnAdventureBtnClick() {
        if (player<FeatureGates>().IsFunctionOpen_Adventure()) {
            PageManager::OpenPage(PagePaths::Adventure);
            return;
        }
        TinyTipsPage::ShowTips(
            StageProgress::AskForStage("tips.function.stageLimited", FeatureGates::ADVENTURE_BEGIN_STAGE_ID));
    }
};

static const engine::RegisterComponent s_eventPage = engine::ComponentFields<EventPage>("EventPage");
static const Door s_events(Place::Events, [] { PageManager::OpenPage(PagePaths::Event); });

}  // namespace game
