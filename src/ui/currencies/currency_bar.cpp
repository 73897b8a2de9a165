#include "ui/currencies/currency_bar.h"

#include <cmath>

#include "app/audio_manager.h"
#include "app/message_center.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "ui/currencies/currency_button.h"
#include "ui/icons/icon_parts.h"
#include "ui/page_manager.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

using ButtonType = CurrencyBarViewModel::ButtonType;
using engine::Vec2;

constexpr float HEIGHT = 72;
constexpr Vec2 RIGHT{1, 0.5f};
constexpr int32_t NARROW_CURRENCIES[] = {0, 18};

std::map<int32_t, CurrencyFeature::Answers>& GetFeatures() {
    static std::map<int32_t, CurrencyFeature::Answers> s_all;
    return s_all;
}

// Nobody owns a half gem.
std::string GetAmount(int32_t type, CustomDouble onItsWay) {
    if (const auto& amount = CurrencyFeature::Find(type).amount) return amount();
    const UserModel& model = AppState::CurrentUserContext()->model();
    const CustomDouble balance =
        std::max(0.0, std::floor(double(player<Wallet>().GetCurrencyCount(type) - onItsWay)));
    switch (type) {
        case CurrencyType::GEM:
            return balance.ToStringFormat("N0");
        case CurrencyType::STAMINA:
            return fmt::format("{}/{}", balance.ToString(), model.staminaLimit);
        case CurrencyType::ACTION_POINT:
            return fmt::format("{}/{}", balance.ToString(), model.apLimit);
        default:
            return balance.ToString();
    }
}

}  // namespace

CurrencyFeature::CurrencyFeature(int32_t currency, Answers answers) {
    GetFeatures()[currency] = std::move(answers);
}

const CurrencyFeature::Answers& CurrencyFeature::Find(int32_t currency) {
    static const Answers s_none;
    const auto found = GetFeatures().find(currency);
    return found == GetFeatures().end() ? s_none : found->second;
}

float CurrencyBar::GetButtonWidth(int32_t type) {
    return std::find(std::begin(NARROW_CURRENCIES), std::end(NARROW_CURRENCIES), type) !=
                   std::end(NARROW_CURRENCIES)
               ? 108
               : 140;
}

CurrencyBarViewModel CurrencyBar::ChooseKnown(const Currencies& currencies) {
    CurrencyBarViewModel model{.normalTypes = currencies, .normalButtonTypes = {}};
    for (const int32_t type : currencies)
        model.normalButtonTypes.push_back(
            type == CurrencyType::GEM || CurrencyFeature::Find(type).add ? ButtonType::Add : ButtonType::Get);
    return player<FeatureGates>().GenerateCurrencyBarModelByFunction(model);
}

void CurrencyBar::ShowAbove(engine::Node& boarder, const Currencies& currencies) {
    engine::Node* strip = boarder.Find("currency");
    if (!strip) {
        const TemplateRef source = PackedAssets::LoadTemplate("ab_startup.ab", "CurrencyBar");
        strip = source ? source->Instantiate(&boarder) : nullptr;
        if (!strip) return;
        strip->SetName("currency");
    }
    const CurrencyBarViewModel known = ChooseKnown(currencies);
    strip->SetActive(!known.normalTypes.empty());
    if (auto* bar = strip->Get<CurrencyBar>()) bar->UpdateContents(known);
}

void CurrencyBar::UpdateContents(const CurrencyBarViewModel& model) {
    m_model = model;
    GetNode().SetSize(engine::Axis::Vertical, HEIGHT);
    if (m_currencyObj) TransformExtension::DeActiveAllChildren(*m_currencyObj);
    SetupBackground();
    SetupContents();
    MessageCenter::RemoveListener(this);
    for (const MessageType type :
         {MessageType::Model_CurrencyChanged, MessageType::Model_UpgradeStaminaLimit})
        MessageCenter::AddListener(type, MessageEvent::To<&CurrencyBar::OnCurrencyChanged>(this));
    UpdateContents();
}

void CurrencyBar::SetupBackground() {
    if (!m_bg) m_bg = GetNode().Find("bg");
    if (m_bg) return;
    auto* image = AddIconPart(GetNode(), "bg", {})->Add<engine::Image>();
    image->GetNode().FillParent();
    image->SetSprite(SpriteCache::GetButtonIconSprite(ViewItemType::CurrencyBar_BG));
    image->SetMode(engine::ImageMode::Sliced);
    m_bg = &image->GetNode();
}

void CurrencyBar::SetupContents() {
    if (!m_currencyObj) {
        m_currencyObj = AddIconPart(GetNode(), "currency", {});
        m_currencyObj->FillParent();
    }
    float x = -HORIZONTAL_SPACE;
    for (size_t i = 0; i < m_model.normalTypes.size(); ++i) {
        const int32_t type = m_model.normalTypes[i];
        const ButtonType mark =
            i < m_model.normalButtonTypes.size() ? m_model.normalButtonTypes[i] : ButtonType::None;
        const auto known = m_buttons.find(type);
        CurrencyButton& button =
            known != m_buttons.end() && known->second ? *known->second : AddButton(type, mark);
        button.GetNode().SetActive(true);
        button.GetNode().SetAnchoredPosition({x, 0});
        x -= GetButtonWidth(type) + HORIZONTAL_SPACE;
    }
}

CurrencyButton& CurrencyBar::AddButton(int32_t type, ButtonType mark) {
    engine::Node* node = AddIconPart(*m_currencyObj, std::to_string(type),
                                     {.anchorMin = RIGHT, .anchorMax = RIGHT, .pivot = RIGHT});
    auto* button = node->Add<CurrencyButton>();
    button->SetupContents(GetButtonWidth(type), BUTTON_HEIGHT);
    button->UpdateContents(SpriteCache::GetCurrencyIconSprite(type), "", CurrencyButton::ButtonType(mark));
    node->SetTag(CurrencyToolTipsPage::TOOL_TIPS_TAG);
    const auto& add = CurrencyFeature::Find(type).add;
    if (mark == ButtonType::Add && add) {
        button->onClick().Add(add);
    } else if (mark != ButtonType::None) {
        const bool isSpent = mark == ButtonType::Spend;
        button->onPointDown().Add(
            [this, type, isSpent](engine::PointerEvent& event) { ShowTips(event, type, isSpent); });
        button->onPointUp().Add([](engine::PointerEvent&) { CurrencyToolTipsPage::Close(); });
    }
    m_buttons[type] = button;
    return *button;
}

void CurrencyBar::UpdateContents() {
    if (!AppState::CurrentUserContext()) return;
    for (const int32_t type : m_model.normalTypes) {
        const auto flight = m_flights.find(type);
        UpdateContents(type,
                       GetAmount(type, flight == m_flights.end() ? CustomDouble() : flight->second.amount));
    }
}

void CurrencyBar::UpdateContents(int32_t type, const std::string& value) {
    const auto button = m_buttons.find(type);
    if (button != m_buttons.end() && button->second) button->second->UpdateContents(value);
}

// Below the bar, however high the finger came down.
void CurrencyBar::ShowTips(engine::PointerEvent event, int32_t type, bool isSpent) const {
    event.position.y = engine::LocalToScreen(GetNode(), GetNode().GetRect().Min()).y;
    if (isSpent)
        CurrencyToolTips::ShowSpendCurrencyToolTips(event, type, false, true);
    else
        CurrencyToolTips::ShowGetCurrencyToolTips(event, type, false, true);
}

// ---------------------------------------------------------------------------------------------------- gains

bool CurrencyBar::IsShown(int32_t type) const {
    const auto button = m_buttons.find(type);
    return button != m_buttons.end() && button->second && button->second->GetNode().IsActiveInTree();
}

void CurrencyBar::LetFly(int32_t type, CustomDouble gain, const engine::Node& from) {
    std::vector<CurrencyBar*> bars;
    if (engine::Node* pages = PageManager::uiRoot()) pages->CollectBelow(bars);
    const auto top = std::find_if(bars.rbegin(), bars.rend(), [&](auto* bar) { return bar->IsShown(type); });
    if (top != bars.rend() && gain > CustomDouble(0)) (*top)->Receive(type, gain, from);
}

// They burst apart, and set off one after the other.
void CurrencyBar::Receive(int32_t type, CustomDouble gain, const engine::Node& from) {
    using engine::Tween;
    constexpr int MOST_ICONS = 8;
    constexpr float SIZE = 64, SPREAD = 110, BURST_SECONDS = 0.25f, FLIGHT_SECONDS = 0.45f, INTERVAL = 0.05f;
    const engine::Node* const goal = m_buttons.at(type)->GetNode().Find("icon");
    const std::optional<Vec2> start = engine::ScreenToLocal(GetNode(), engine::LocalToScreen(from, {}));
    if (!goal || !start) return;

    const int icons = int(std::clamp(double(gain), 1.0, double(MOST_ICONS)));
    Flight& flight = m_flights[type];
    flight.amount += gain;
    flight.icons += icons;
    for (int i = 0; i < icons; ++i) {
        engine::Image* icon = AddIconImage(GetNode(), "gain", {.size = {SIZE, SIZE}});
        icon->SetSprite(SpriteCache::GetCurrencyIconSprite(type));
        engine::Node& node = icon->GetNode();
        node.SetLocalPosition(*start);
        const float angle = float(i) * 2.4f;  // never beside the one before
        const Vec2 aside =
            Vec2{std::cos(angle), std::sin(angle)} * SPREAD * (0.5f + float(i) / MOST_ICONS / 2);
        Tween::MoveLocal(node, *start + aside, BURST_SECONDS)
            .With(engine::Ease::OutCubic)
            .Then(Tween::MoveLocal(node, goal->PointTo(GetNode(), {}), FLIGHT_SECONDS)
                      .Together(Tween::Scale(node, 0.6f, FLIGHT_SECONDS))
                      .With(engine::Ease::InQuad)
                      .After(float(i) * INTERVAL))
            .OnDone([self = engine::Ref(this), flown = engine::Ref(&node), type, share = gain / icons] {
                if (flown) flown->Destroy();
                if (self) self->OnArrived(type, share);
            })
            .Play();
    }
    UpdateContents();
}

void CurrencyBar::OnArrived(int32_t type, CustomDouble share) {
    Flight& flight = m_flights[type];
    if (!std::exchange(flight.isHeard, true)) AudioManager::PlayAudio(AudioType::CompleteConsume);
    flight.amount -= share;
    if (--flight.icons <= 0) m_flights.erase(type);
    UpdateContents();
}

void CurrencyBar::OnDestroyed() {
    BaseComponent::OnDestroyed();
    MessageCenter::RemoveListener(this);
}

static const engine::RegisterComponent s_currencyBar = engine::ComponentFields<CurrencyBar>("CurrencyBar");

}  // namespace game
