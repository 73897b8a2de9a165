#include "talents/views/talent_offer_view.h"

#include "app/texts.h"
#include "engine/figure/figure.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "net/api_manager.h"
#include "player/game_actions.h"
#include "proto/messages.pb.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"
#include "talents/talents.h"
#include "talents/views/health_talent_cell_view.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/stage/figure_stage.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

constexpr const char* LEARN_BUTTON = "upgrade_button";

}  // namespace

void TalentOfferView::OnActivate() {
    BaseView::OnActivate();
    Listen<&TalentOfferView::OnUpgradeTechSuccess>(MessageType::Model_Health_UpgradeTalent_Success);
    BindClick(LEARN_BUTTON, [this] { OnUpgradeButtonClicked(); });
}

void TalentOfferView::Show(int32_t techId) {
    m_techId = techId;
    const auto learned = player<Talents>().GetTech(techId);
    const TechModel talent = learned ? *learned : TechModel(techId, 0);
    if (auto* cell = GetNode().Find<HealthTalentCellView>("talentCell/talentItem"))
        cell->UpdateContent(talent.id);
    SetText("desc", talent.desc());

    // A talent that only switches something on has no number to tell.
    const bool hasValue = !TalentEffects::IsOfType(talent.id, TalentType::BuffSwitch);
    ShowPart("from_to", hasValue && !talent.isMaxLevel());
    ShowPart("max_value", hasValue && talent.isMaxLevel());
    SetText("from_to/current", "+" + talent.currentEffectString());
    SetText("from_to/next", "+" + talent.nextEffectString());
    SetText("max_value", "+" + talent.currentEffectString());

    auto* const button = GetNode().Find<CommonButton>(LEARN_BUTTON);
    if (!button) return;
    PriceButtonModel offer{.title = GetText("rpg.common.upgrade"), .isMax = talent.isMaxLevel()};
    if (const auto price = Talents::GetPrice(talent))
        offer.price = CurrencyPriceModel({{price->currency, price->amount}});
    ShowPriceButton(*button, offer);
}

void TalentOfferView::OnUpgradeTechSuccess(Message&) {
    Show(m_techId);
    if (auto* stage = GetNode().Find<FigureStage>("learned")) stage->PlayEffect();
    if (engine::Node* talent = GetNode().Find("talentCell/talentItem")) SpringFromChange(*talent);
}

void TalentOfferView::OnUpgradeButtonClicked() const {
    marchlit::protobuf::TalentLevelRequest request;
    request.set_talentid(m_techId);
    player<GameActions>().Send(APIManager::Request_TalentLevel, request,
                               [id = m_techId](const Response& response) {
                                   if (response.isSuccess && AppState::CurrentUserContext())
                                       player<Talents>().UpgradeTechModel(id);
                               });
}

static const engine::RegisterComponent s_talentOfferView =
    engine::ComponentFields<TalentOfferView>("TalentOfferView");

}  // namespace game
