#include "app/localization_service.h"
#include "app/message_center.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "net/api_manager.h"
#include "player/currency_bar_view_model.h"
#include "player/currency_type.h"
#include "player/game_actions.h"
#include "proto/messages.pb.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"
#include "talents/talents.h"
#include "talents/views/health_talent_cell_view.h"
#include "talents/views/talent_alerts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/currencies/currency_bar.h"

namespace game {
namespace {

struct HealthTalentUpgradeAlertModel : BaseAlertComModel {
    int32_t techId = 0;
};

std::string Text(const char* key) { return LocalizationService::Instance().Get(key); }

}  // namespace

// Tells what a talent does now and with one level more, and sells that level.
class HealthTalentUpgrade : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        MessageCenter::AddListener(MessageType::Model_Health_UpgradeTalent_Success,
                                   MessageEvent::To<&HealthTalentUpgrade::OnUpgradeTechSuccess>(this));
        if (auto* button = FindPart<CommonButton>("content/upgrade_button")) {
            button->Init();
            button->OnClick().Add([this] { OnUpgradeButtonClicked(); });
        }
    }
    void OnDeactivate() override {
        BaseAlertComponent::OnDeactivate();
        MessageCenter::RemoveListener(this);
        if (auto* button = FindPart<CommonButton>("content/upgrade_button")) button->OnClick().RemoveAll();
    }

    void UpdateContents() override {
        const auto shown = GetModel<HealthTalentUpgradeAlertModel>();
        if (!shown) return;
        const auto learned = player<Talents>().GetTech(shown->techId);
        const TechModel talent = learned ? *learned : TechModel(shown->techId, 0);
        if (auto* cell = FindPart<HealthTalentCellView>("content/talentCell/talentItem"))
            cell->UpdateContent(talent.id);
        SetText("content/desc", talent.desc());

        // A talent that only switches something on has no number to tell.
        const bool hasValue = !TalentEffects::IsOfType(talent.id, TalentType::BuffSwitch);
        Show("content/from_to", hasValue && !talent.isMaxLevel());
        Show("content/max_value", hasValue && talent.isMaxLevel());
        SetText("content/from_to/current", "+" + talent.currentEffectString());
        SetText("content/from_to/next", "+" + talent.nextEffectString());
        SetText("content/max_value", "+" + talent.currentEffectString());

        auto* const button = FindPart<CommonButton>("content/upgrade_button");
        if (!button) return;
        PriceButtonModel offer{.title = Text("rpg.common.upgrade"), .isMax = talent.isMaxLevel()};
        if (const auto price = Talents::GetPrice(talent))
            offer.price = CurrencyPriceModel({{price->currency, price->amount}});
        ShowPriceButton(*button, offer);
    }

  private:
    void OnUpgradeTechSuccess(Message&) { UpdateContents(); }

    void OnUpgradeButtonClicked() {
        const auto shown = GetModel<HealthTalentUpgradeAlertModel>();
        if (!shown) return;
        marchlit::protobuf::TalentLevelRequest request;
        request.set_talentid(shown->techId);
        player<GameActions>().Send(APIManager::Request_TalentLevel, request,
                                   [id = shown->techId](const Response& response) {
                                       if (response.isSuccess && AppState::CurrentUserContext())
                                           player<Talents>().UpgradeTechModel(id);
                                   });
    }

    void Show(const char* path, bool isShown) {
        if (engine::Node* part = GetNode().Find(path)) part->SetActive(isShown);
    }
    void SetText(const char* path, const std::string& text) {
        if (auto* label = FindPart<engine::Text>(path)) label->SetText(text);
    }
};

void ShowTalentCurrencies(AlertPageModel& alert) {
    alert.hasCurrencyBar = true;
    alert.boarderCallback = [](engine::Node& boarder) {
        using Button = CurrencyBarViewModel::ButtonType;
        CurrencyBar::ShowAbove(boarder,
                               {.normalTypes = {CurrencyType::ORDINARY_TECH, CurrencyType::SENIOR_TECH},
                                .normalButtonTypes = {Button::Get, Button::Get}});
    };
}

void OpenHealthTalentUpgrade(int32_t techId) {
    const auto shown = std::make_shared<HealthTalentUpgradeAlertModel>();
    shown->techId = techId;
    AlertPageModel alert{.title = Text("health.talent.upgrade.title"), .range = {0, -70, 690, 800}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HealthTalentUpgrade";
    alert.model = shown;
    ShowTalentCurrencies(alert);
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::HEALTH_TALENT_UPGRADE);
}

static const engine::RegisterComponent s_upgrade =
    engine::ComponentFields<HealthTalentUpgrade>("HealthTalentUpgrade");

}  // namespace game
