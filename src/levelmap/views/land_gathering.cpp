#include "levelmap/views/land_gathering.h"

#include <algorithm>
#include <cmath>

#include "ads/ad_controller.h"
#include "app/fixed_rules.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "levelmap/land_coins.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr const char *COLLECT = "bar/collect", *VIDEO = "bar/video";
constexpr double COINS_STEP = 1000;  // milliseconds
constexpr double SECONDS_IN_AN_HOUR = 3600;
constexpr float HEIGHT = 466, ROW_HEIGHT = 172;

struct LandGatheringModel : BaseAlertComModel {
    explicit LandGatheringModel(int32_t stageGroupId) : stageGroupId(stageGroupId) {}
    int32_t stageGroupId;
};

}  // namespace

// One currency that a land gathers: how much of it there is, how fast it grows, and the way to more room.
class LandStoreCell : public BaseView {
  public:
    void UpdateContent(const CurrencyGeneratorModel& generator) {
        m_currency = generator.currencyId;
        const double limit = player<LandCoins>().GetStoreLimit(generator);
        if (auto* icon = GetNode().Find<engine::Image>("icon"))
            icon->SetSprite(SpriteCache::GetCurrencyIconSprite(m_currency));
        const double anHour = std::round(LandCoins::GetGatheredPerSecond(generator) * SECONDS_IN_AN_HOUR);
        SetText("rate", GetText("stage.land.rate", CustomDouble(anHour)));
        SetText("progress/Text",
                fmt::format("{}/{}", CustomDouble(std::floor(generator.storedCount)).ToString(),
                            CustomDouble(limit).ToString()));
        if (auto* progress = GetNode().Find<engine::Slider>("progress"))
            progress->SetValue(float(std::min(generator.storedCount / limit, 1.0)));
        ShowExtension();
    }

    void OnActivate() override {
        BaseView::OnActivate();
        BindClick("more", [this] { AskForMoreRoom(); });
    }

  private:
    void ShowExtension() {
        auto* button = GetNode().Find<CommonButton>("more");
        if (!button) return;
        const int32_t price = player<LandCoins>().GetExtensionPrice(m_currency);
        PriceButtonModel model{.title = GetText("stage.land.extend"), .isMax = price == 0, .isGreen = false};
        model.price.Set(CurrencyType::GEM, price);
        ShowPriceButton(*button, model);
    }

    void AskForMoreRoom() {
        const int32_t price = player<LandCoins>().GetExtensionPrice(m_currency);
        if (price == 0) return;
        player<Wallet>().AffordSpendCurrencyWithSubmit(
            CurrencyType::GEM, price,
            [currency = m_currency] { player<LandCoins>().ExtendStorage(currency); }, FixedRules::ASKS_FROM);
    }

    int32_t m_currency = 0;
};

// What a land has gathered so far. It closes when that is collected.
class LandGathering : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&LandGathering::OnCollected>(MessageType::LevelMap_CollectCurrencyGenerator);
        Listen<&LandGathering::OnChanged>(MessageType::LevelMap_ExtendCurrencyCollection,
                                          MessageType::Model_Ads_StateRefresh);
        Repeat<&LandGathering::OnTimer>(COINS_STEP);
        BindClick(COLLECT, [this] { Collect(false); });
        BindClick(VIDEO, [this] { Collect(true); });
    }
    void OnDeactivate() override {
        BaseAlertComponent::OnDeactivate();
        Tell(MessageType::LevelMap_DismissGroupPanels);
    }

    void UpdateContents() override {
        const auto shown = GetModel<LandGatheringModel>();
        const StageGroupModel* land = shown ? player<LandCoins>().FindLand(shown->stageGroupId) : nullptr;
        engine::Node* stores = GetNode().Find("stores");
        if (!land || !stores) return;
        ShowLand(land->stageGroupId);
        std::vector<CurrencyGeneratorModel> generators;
        for (const auto& [currency, generator] : land->currencyGeneratorModels)
            generators.push_back(generator);
        ShowCells<LandStoreCell>(*stores, "LandStoreCell", generators);
        const bool isReady = player<LandCoins>().HasSomethingToCollect(land->stageGroupId);
        ShowPart(VIDEO, isReady && AdController::Instance().HasAd());
        if (auto* collect = FindPart<engine::Image>(COLLECT))
            collect->SetSprite(SpriteCache::GetSprite(isReady ? "btn_common_green" : "btn_common_disabled"));
    }

  private:
    // All stages of a land are fought on the same ground.
    void ShowLand(int32_t stageGroupId) {
        auto* ground = FindPart<engine::Image>("window/view/land");
        if (!ground) return;
        for (const auto& stage : GetAllConfigs<Torvane::Game::PBStageConfig>()) {
            if (stage.stagegroupid() != stageGroupId) continue;
            return ground->SetSprite(
                engine::Engine::Current().GetAssets()->FindSprite(stage.stagemapresourceid()));
        }
    }
    void Tell(MessageType type) const {
        if (const auto shown = GetModel<LandGatheringModel>())
            MessageCenter::SendMessage(TypableMessage(type, this).Add("group", shown->stageGroupId));
    }
    void Collect(bool withVideo) {
        const auto shown = GetModel<LandGatheringModel>();
        if (shown) player<LandCoins>().CollectGroup(shown->stageGroupId, withVideo);
    }
    void OnTimer(int) { UpdateContents(); }
    void OnChanged(Message&) { UpdateContents(); }
    void OnCollected(Message& message) {
        const auto shown = GetModel<LandGatheringModel>();
        if (shown && message.Get<int32_t>("group") == shown->stageGroupId)
            BaseAlert::CloseAlert(AlertTagIdentifies::LAND_GATHERING);
    }
};

void OpenLandGathering(int32_t stageGroupId) {
    const StageGroupModel* land = player<LandCoins>().FindLand(stageGroupId);
    if (!land) return;
    const float rows = float(land->currencyGeneratorModels.size());
    AlertPageModel alert{.title = IconLookups::GetStageGroupName(stageGroupId),
                         .range = {0, 0, 630, HEIGHT + rows * ROW_HEIGHT}};
    alert.model = std::make_shared<LandGatheringModel>(stageGroupId);
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "LandGathering";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::LAND_GATHERING);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::LevelMap_ShowCurrencyDetail).Add("group", stageGroupId));
}

static const engine::RegisterComponent s_landStoreCell =
    engine::ComponentFields<LandStoreCell>("LandStoreCell");
static const engine::RegisterComponent s_landGathering =
    engine::ComponentFields<LandGathering>("LandGathering");

}  // namespace game
