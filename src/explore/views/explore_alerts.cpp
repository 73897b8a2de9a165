#include "explore/views/explore_alerts.h"

#include <algorithm>
#include <cmath>

#include "app/count_down.h"
#include "app/phrases.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "explore/action_points.h"
#include "explore/explore_controller.h"
#include "player/currency_type.h"
#include "player/timed_checks.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/currencies/currency_bar.h"

namespace game {
namespace {

constexpr const char *BUY = "Content/bar/OK", *CANCEL = "Content/bar/Cancel";
constexpr const char *REFRESH = "Content/bar/confirm", *KEEP = "Content/bar/cancel";
constexpr const char *POINTS_TAG = "ActionPointAlert", *REFRESH_TAG = "ExploreRefreshAlert";

const UserModel& GetUser() { return AppState::CurrentUserContext()->model(); }

std::string CountDown(const char* key, double seconds) {
    return GetText(key, Util::ToCountDownFormatString(seconds));
}

// Both stand under the name of their template.
void ShowOffer(const char* name, const char* title, float height, bool hasCloseButton) {
    AlertPageModel alert{.title = GetText(title), .range = {0, 0, 630, height}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = name;
    alert.hideCloseButton = !hasCloseButton;
    alert.model = std::make_shared<BaseAlertComModel>();
    BaseAlert::ShowAlert(alert, name);
}

}  // namespace

void ExploreAlert::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&ExploreAlert::OnDayChanged>(MessageType::Day_Changed);
    Repeat<&ExploreAlert::OnTimer>(Util::COUNT_DOWN_EVERY);
}

// --------------------------------------------------------------------------------------------- action points

void ActionPointAlert::OpenAlert() { ShowOffer(POINTS_TAG, "adventure.ap.title", 650, false); }

void ActionPointAlert::OnActivate() {
    ExploreAlert::OnActivate();
    BindClick(BUY, [this] { OnOKButtonClicked(); });
    if (auto* cancel = FindPart<CommonButton>(CANCEL)) {
        cancel->Init({.isAvailable = true});
        cancel->SetLabel(GetText("adventure.ap.btn.cancel"));
    }
    BindClick(CANCEL, [] { BaseAlert::CloseAlert(POINTS_TAG); });
}

void ActionPointAlert::UpdateContents() {
    const double points = player<Wallet>().GetCurrencyCount(CurrencyType::ACTION_POINT);
    SetText("Content/ap",
            fmt::format("{}/{}", CustomDouble(std::floor(points)).ToString(), GetUser().apLimit));
    const auto* next = player<TimedChecks>().GetTimerRecord(TimerTypes::ACTION_POINT_RECOVERY);
    const bool isGrowing = next && points < GetUser().apLimit;
    SetText("Content/time", isGrowing ? CountDown("adventure.ap.time", next->remainSeconds()) : "");
    auto* buy = FindPart<CommonButton>(BUY);
    if (!buy) return;
    PriceButtonModel offer{
        .title = GetText("adventure.ap.btn.getAp", ActionPoints::ACTION_POINT_PER_PURCHASE_GET_COUNT)};
    offer.price.Set(CurrencyType::GEM, player<ActionPoints>().GetPurchasePrice());
    ShowPriceButton(*buy, offer);
}

void ActionPointAlert::OnOKButtonClicked() {
    player<ActionPoints>().Buy([self = engine::Ref(this)] {
        if (self) self->UpdateContents();
    });
}

// -------------------------------------------------------------------------------------------- other journeys

void ExploreRefreshAlert::OpenAlert() { ShowOffer(REFRESH_TAG, "adventure.refresh.title", 550, true); }

void ExploreRefreshAlert::OnActivate() {
    ExploreAlert::OnActivate();
    BindClick(KEEP, [] { BaseAlert::CloseAlert(REFRESH_TAG); });
    BindClick(REFRESH, [] {
        player<ExploreController>().RefreshExploreTaskManual([] { BaseAlert::CloseAlert(REFRESH_TAG); });
    });
}

void ExploreRefreshAlert::UpdateContents() {
    SetText("Content/time",
            CountDown("adventure.btn.refresh", player<ExploreController>().GetSecondsToRefresh()));
    auto* refresh = FindPart<CommonButton>(REFRESH);
    if (!refresh) return;
    constexpr int32_t LIMIT = ExploreController::EXPLORE_REFRESH_LIMIT;
    const int32_t left = LIMIT - std::clamp(GetUser().exploreRefreshCount, 0, LIMIT);
    PriceButtonModel offer{.title = WithRemark(GetText("refresh"), fmt::format("{}/{}", left, LIMIT))};
    offer.price.Set(CurrencyType::GEM, ExploreController::EXPLORE_REFRESH_COST);
    ShowPriceButton(*refresh, offer);
}

static const engine::RegisterComponent s_actionPointAlert =
    engine::ComponentFields<ActionPointAlert>("ActionPointAlert");
static const engine::RegisterComponent s_exploreRefreshAlert =
    engine::ComponentFields<ExploreRefreshAlert>("ExploreRefreshAlert");
static const CurrencyFeature s_actionPoints(CurrencyType::ACTION_POINT,
                                            {.add = [] { ActionPointAlert::OpenAlert(); }});

}  // namespace game
