#include <algorithm>
#include <cmath>
#include <vector>

#include "app/app_clock.h"
#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "guild/guild_events.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "proto/guild_config.pb.h"
#include "storage/column.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/icons/items_layout_view.h"
#include "ui/tips/reward_tips_page.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Id = Identifies;
using Amounts = OrderedMap<int32_t, CustomDouble>;

constexpr GuildBox SIGN_BOX{AlertTagIdentifies::GUILD_SIGN_BOX, "guild.sign.title", "GuildSignBox", 1160};

// For a check-in: the guild coins of the player, and the points of his guild at its first level.
constexpr int GUILD_NORMAL_SIGN_PERSON_CONTRIBUTE = 20, GUILD_SENIOR_SIGN_PERSON_CONTRIBUTE = 40;
constexpr int GUILD_NORMAL_SIGN_GUILD_POINT = 10, GUILD_SENIOR_SIGN_GUILD_POINT = 20;

struct GuildSignAlertModel : BaseAlertComModel {
    bool signStatus = false;    // he has signed in today
    int claimRewardsCount = 0;  // chests that have been claimed
};

// A chest that opens once so many members have signed in.
struct ChestModel {
    int needSignCount = 0;
    Amounts chestCurrency;
    const char* iconName = "";
};

// The rewards of all chests stand in one row, and each chest says where its own end.
std::vector<ChestModel> ReadChests(const Torvane::Game::PBGuildLevelConfig& level) {
    std::vector<ChestModel> chests;
    const Column ends(level.guildsigninrewardindex());
    const Column ids(level.guildsigninrewardcurrencyid());
    const Column amounts(level.guildsigninrewardcurrencynum());
    int32_t place = 0;
    for (const auto& need : Column(level.guildsigninrewardneedmember())) {
        ChestModel& chest = chests.emplace_back();
        chest.needSignCount = need.value();
        for (const int32_t end = ends.Get(need.key()); place < end; ++place)
            chest.chestCurrency[ids.Get(place)] += amounts.Get(place);
    }
    return chests;
}

Amounts GetRewards(Amounts rewards, int coins, int points, double increase) {
    rewards[CurrencyType::GUILD_PERSON_POINT] = coins;
    rewards[CurrencyType::GUILD_POINT] = std::floor(float(increase * points));
    return rewards;
}

ItemsLayoutViewModel MakeIcons(const Amounts& currencies, int size) {
    return {.itemWidth = size,
            .itemHeight = size,
            .itemFontSize = 16,
            .itemStarSize = 14,
            .itemIconMergeSize = 3,
            .currencys = currencies};
}

}  // namespace

// A chest below the bar. Held, it shows what is in it.
class GuildSignRewardBoxCellView : public BaseView {
  public:
    void UpdateContent(const ChestModel& chest) {
        m_chest = chest;
        if (auto* image = GetNode().Find<engine::Image>("image"))
            image->SetSprite(SpriteCache::GetSprite(chest.iconName));
        SetText("Text", std::to_string(chest.needSignCount));
    }

    void OnActivate() override {
        BaseView::OnActivate();
        auto* button = GetNode().Find<ButtonCom>("image");
        if (!button) return;
        Bind(button->onPointDown(), [this](engine::PointerEvent& event) {
            RewardTipsPage::ShowTips(GetText("guild.sign.currentAward"), MakeIcons(m_chest.chestCurrency, 70),
                                     event.position, true);
        });
        Bind(button->onPointUp(), [](engine::PointerEvent&) { RewardTipsPage::Close(); });
    }

  private:
    ChestModel m_chest;
};

// The guild's daily check-in: for nothing, or with more to win for gems. The more members come, the more
// chests open for all of them.
class GuildSignBox : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&GuildSignBox::OnReceiveCheckInStartSuccess>(
            MessageType::Model_Guild_EventCheckInStart_Success);
        Listen<&GuildSignBox::OnReceiveCheckInClaimRewardSuccess>(
            MessageType::Model_Guild_EventCheckInClaimReward_Success);
        m_day = AppClock::Today();
        Repeat<&GuildSignBox::AskOnNewDay>(1000);
    }

    void UpdateContents() override {
        const auto shown = GetModel<GuildSignAlertModel>();
        const UserModel& user = AppState::CurrentUserContext()->model();
        const auto* level = user.guildModel ? GetGuildLevelConfig(user.guildModel->guildLevel) : nullptr;
        if (!shown || !level) return;
        const double increase = level->guildexpincreaseparameter();
        UpdateRewards("info/normalReward",
                      GetRewards(FixedRules::GUILD_NORMAL_CHECKIN, GUILD_NORMAL_SIGN_PERSON_CONTRIBUTE,
                                 GUILD_NORMAL_SIGN_GUILD_POINT, increase));
        UpdateRewards("info/seniorReward",
                      GetRewards(FixedRules::GUILD_SENIOR_CHECKIN, GUILD_SENIOR_SIGN_PERSON_CONTRIBUTE,
                                 GUILD_SENIOR_SIGN_GUILD_POINT, increase));
        UpdateChests(ReadChests(*level), user.guildModel->eventCheckInTotalCheckIns,
                     shown->claimRewardsCount);
        UpdateButtons(shown->signStatus);
        // He who has joined today has no time of his own yet.
        const DateTime dayBegins = std::max(user.guildCheckInRefreshTime, AppClock::Today());
        SetText("desc/Text", GetText("guild.sign.awardDesc", dayBegins.ToLocalTime().ToString("HH:mm")));
    }

  private:
    // He may sign in again, and the chests are closed: the answer opens the box anew.
    void AskOnNewDay() {
        if (std::exchange(m_day, AppClock::Today()) != AppClock::Today())
            player<GuildEvents>().Guild_RequestEventCheckInEnter();
    }

    void UpdateRewards(const char* path, const Amounts& rewards) {
        if (auto* row = FindPart<ItemsLayoutView>(path)) row->UpdateLayoutContent(MakeIcons(rewards, 80));
    }

    // The bar reaches each chest when that opens.
    void UpdateChests(std::vector<ChestModel> chests, int signedIn, int claimed) {
        int reached = 0;
        for (int i = 0; i < int(chests.size()); ++i) {
            ChestModel& chest = chests[size_t(i)];
            const bool isOpen = signedIn >= chest.needSignCount;
            if (isOpen) reached = i + 1;
            chest.iconName = i < claimed ? "bg_guide_box_open"
                             : isOpen    ? "bg_guide_box_close"
                                         : "bg_guide_box";
        }
        if (claimed >= int(chests.size())) reached = int(chests.size());
        if (auto* bar = FindPart<engine::Slider>("desc/process/numberSlider"))
            bar->SetValue(chests.empty() ? 0 : float(reached) / float(chests.size()));
        ShowChests(chests);
        SetText("desc/process/attendNumber", GetText("guild.sign.numberDesc", signedIn));
    }

    // Each above the place of the bar that opens it.
    void ShowChests(const std::vector<ChestModel>& chests) {
        engine::Node* row = GetNode().Find("desc/process/boxList");
        if (!row) return;
        ShowCells<GuildSignRewardBoxCellView>(*row, "GuildSignRewardBoxCellView", chests);
        for (size_t i = 0; i < chests.size(); ++i)
            if (engine::Node* cell = row->Find(fmt::format("item_{}", i)))
                cell->SetAnchoredPosition({row->GetWidth() * float(i + 1) / float(chests.size()), 0});
    }

    void UpdateButtons(bool isSigned) {
        if (auto* senior = FindPart<CommonButton>("info/SeniorButton")) {
            PriceButtonModel shown{
                .title = GetText("guild.sign.seniorDesc"), .isAvailable = !isSigned, .isGreen = false};
            shown.price.Set(CurrencyType::GEM, GuildEvents::GUILD_SENIOR_SIGN_PRICE);
            ShowPriceButton(*senior, shown);
            Bind(senior->OnClick(), [] { player<GuildEvents>().CheckIn(true); });
        }
        if (auto* normal = FindPart<CommonButton>("info/NormalButton")) {
            const char* title = isSigned ? "guild.sign.signSuccess" : "guild.sign.ordinaryDesc";
            ShowPriceButton(*normal, {.title = GetText(title), .isAvailable = !isSigned}, true);
            Bind(normal->OnClick(), [] { player<GuildEvents>().CheckIn(false); });
        }
    }

    void OnReceiveCheckInStartSuccess(Message& message) {
        if (const auto shown = GetModel<GuildSignAlertModel>()) shown->signStatus = true;
        OnClaimed("guild.sign.signSuccess", message);
    }
    void OnReceiveCheckInClaimRewardSuccess(Message& message) {
        OnClaimed("guild.sign.receiveSuccess", message);
    }
    void OnClaimed(const char* tip, const Message& message) {
        ShowTips(tip);
        const auto shown = GetModel<GuildSignAlertModel>();
        if (shown && message.Has(Id::GUILD_CLAIM_REWARD_COUNT))
            shown->claimRewardsCount = message.Get<int>(Id::GUILD_CLAIM_REWARD_COUNT);
        UpdateContents();
    }

    DateTime m_day;  // that it shows
};

void OpenGuildSignBox(const Message& answer) {
    auto shown = std::make_shared<GuildSignAlertModel>();
    shown->signStatus = answer.Get<bool>(Id::GUILD_IS_SIGNED);
    shown->claimRewardsCount = answer.Get<int>(Id::GUILD_CLAIM_REWARD_COUNT);
    SIGN_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildSignRewardBoxCellView =
    engine::ComponentFields<GuildSignRewardBoxCellView>("GuildSignRewardBoxCellView");
static const engine::RegisterComponent s_guildSignBox = engine::ComponentFields<GuildSignBox>("GuildSignBox");

}  // namespace game
