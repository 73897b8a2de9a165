#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/user_texts.h"
#include "proto/guild_config.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"

namespace game {
namespace {

using Torvane::Game::PBGuildLevelConfig;

constexpr GuildBox UPGRADE_BOX{AlertTagIdentifies::GUILD_UPGRADE_BOX, "guild.upgrade", "GuildUpgradeBox",
                               710};

struct GuildUpgradeBoxAlertModel : BaseAlertComModel {
    int32_t guildLevel = 0;
    CustomDouble guildPoints;
};

// What a level decides: the column of the table, the texts that tell it for now and for the next level, and
// the line for what the next level adds.
struct Limit {
    int32_t (PBGuildLevelConfig::*get)() const;
    const char *current, *effect, *line;
};
constexpr Limit LIMITS[] = {{&PBGuildLevelConfig::guildmembernum, "guild.upgrade.current.upperLimit",
                             "guild.upgrade.effect.upperLimit", "upgrade/memberDesc"},
                            {&PBGuildLevelConfig::guildvpnuma, "guild.upgrade.current.viceLimit",
                             "guild.upgrade.effect.viceLimit", "upgrade/viceDesc"},
                            {&PBGuildLevelConfig::guildvpnumb, "guild.upgrade.current.emitLimit",
                             "guild.upgrade.effect.emitLimit", "upgrade/emitDesc"}};

}  // namespace

// Asks whether the guild shall grow, and shows what it has room for then.
class GuildUpgradeBox : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&GuildUpgradeBox::OnReceiveUpgradeLevelSuccess>(MessageType::Model_Guild_UpgradeLevel_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<GuildUpgradeBoxAlertModel>();
        const auto* now = shown ? GetGuildLevelConfig(shown->guildLevel) : nullptr;
        if (!now) return;
        const auto* next = GetGuildLevelConfig(shown->guildLevel + 1);
        SetDescComponent(*now);
        for (const Limit& limit : LIMITS) ShowGain(limit, *now, next ? *next : *now);
        if (auto* sure = FindPart<CommonButton>("sureButton")) {
            ShowGuildUpgradeButton(*sure, GetText("guild.upgrade.button.upgrade"), shown->guildLevel,
                                   shown->guildPoints);
            Bind(sure->OnClick(), [] { player<GuildController>().Guild_RequestUpgradeLevel(); });
        }
        BindClick("cancelButton", [] { UPGRADE_BOX.Close(); });
    }

  private:
    void SetDescComponent(const PBGuildLevelConfig& current) {
        std::string desc = GetText("guild.upgrade.desc");
        for (const Limit& limit : LIMITS) desc += "\n" + GetText(limit.current, (current.*limit.get)());
        SetText("desc", desc);
    }

    void ShowGain(const Limit& limit, const PBGuildLevelConfig& current, const PBGuildLevelConfig& next) {
        const int32_t target = (next.*limit.get)(), gain = target - (current.*limit.get)();
        auto* text = FindPart<engine::Text>(limit.line);
        if (!text) return;
        text->GetNode().SetActive(gain > 0);
        text->SetText(
            fmt::format("{}    {}(<color=#7bce21>+{}</color>)", GetText(limit.effect), target, gain));
    }

    void OnReceiveUpgradeLevelSuccess(Message&) { UPGRADE_BOX.Close(); }
};

// Its price comes out of the guild's points, not out of the player's purse.
void ShowGuildUpgradeButton(CommonButton& button, const std::string& title, int32_t guildLevel,
                            CustomDouble guildPoints) {
    const auto* level = GetGuildLevelConfig(guildLevel);
    if (!level) return;
    ShowPriceButton(button, {.title = title, .isMax = IsHighestGuildLevel(guildLevel)});
    CurrencyPriceModel price;
    price.Set(CurrencyType::GUILD_POINT, level->guildexp());
    button.SetPrice(UserTexts::GetCurrencyPricesStringWithIcon(price),
                    guildPoints >= level->guildexp() ? "FFFFFFFF" : "EE6E24FF");
}

void OpenGuildUpgradeBox(const GuildModel& guild) {
    auto shown = std::make_shared<GuildUpgradeBoxAlertModel>();
    shown->guildLevel = guild.guildLevel;
    shown->guildPoints = guild.guildPoint;
    UPGRADE_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildUpgradeBox =
    engine::ComponentFields<GuildUpgradeBox>("GuildUpgradeBox");

}  // namespace game
