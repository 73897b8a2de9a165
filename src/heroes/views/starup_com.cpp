#include "heroes/views/starup_com.h"

#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_stars.h"
#include "heroes/views/hero_material_cell_view.h"
#include "heroes/views/next_star.h"
#include "player/wallet.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/tips/held_tip.h"
#include "ui/widgets/progress_bar.h"

namespace game {

// One material: its icon, and how much of it the player has.
class StartupMatCell : public BaseComponent {
  public:
    void UpdateContent(int32_t currency, CustomDouble amount) {
        DisplayContent(amount > 0);
        if (amount <= 0) return;
        if (auto* icon = GetNode().Find<engine::Image>("matcell/icon"))
            icon->SetSprite(SpriteCache::GetCurrencyIconSprite(currency));
        if (auto* button = GetNode().Find<ButtonCom>("matcell"))
            ShowTipWhileHeld(*button, [currency](const engine::PointerEvent& event) {
                CurrencyToolTips::ShowGetCurrencyToolTips(event, currency, false, false);
            });
        if (auto* bar = GetNode().Find<TextProgressBar>("progress"))
            ShowMaterialBar(*bar, player<Wallet>().GetCurrencyCount(currency), amount,
                            amount.ToStringFormat("F0"));
    }
    void DisplayContent(bool isShown) {
        for (const char* part : {"matcell", "progress"}) ShowPart(part, isShown);
    }
};

class StarupCom : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&StarupCom::OnHeroChanged>(MessageType::Model_Hero_Starup_Success,
                                          MessageType::Model_User_LevelUp);
    }

    void UpdateContents() override {
        const auto shown = GetModel<StarupComModel>();
        if (!shown) return;
        if (auto* button = FindPart<CommonButton>("upgrade")) {
            button->OnClick().RemoveAll();
            if (shown->handler) button->OnClick().Add(shown->handler);
        }
        const HeroModel* hero = shown->type == StarupComModel::StarupType::Hero
                                    ? player<HeroController>().GetHeroModelByUUID(shown->uuid)
                                    : nullptr;
        if (hero) UpdateHeroContents(*hero);
    }

  private:
    void OnHeroChanged(Message&) {
        if (model) UpdateContents();
    }

    void UpdateHeroContents(const HeroModel& hero) {
        using namespace Torvane::Game;
        const auto* stars = GetConfig<PBHeroStarLevelCoefficientConfig>(hero.stars());
        const auto* heroClass = hero.classConfig();
        const engine::Node* cells = GetNode().Find("background");
        for (int i = 0; stars && heroClass && cells && i < cells->GetChildCount(); ++i)
            if (auto* cell = cells->GetChild(i)->Get<StartupMatCell>())
                cell->UpdateContent(Column(heroClass->classupstarcurrencyids()).Get(i),
                                    Column(stars->heroupstarcurrencynum()).Get(i));
        if (auto* button = FindPart<CommonButton>("upgrade")) ShowStarButton(*button, hero);
        const bool isMax = player<HeroStars>().IsReachMaxStarLevelInCurrentVersion(hero.stars());
        SetText("desc", isMax ? "" : NextStar::FormatLevelLimit("hero.alert.starup.level", hero.stars() + 1));
    }
};

static const engine::RegisterComponent s_startupMatCell =
    engine::ComponentFields<StartupMatCell>("StartupMatCell");
static const engine::RegisterComponent s_starupCom = engine::ComponentFields<StarupCom>("StarupCom");

}  // namespace game
