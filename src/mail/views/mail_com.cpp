#include "mail/views/mail_com.h"

#include "app/texts.h"
#include "engine/base/text_values.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "mail/mail_message_controller.h"
#include "mail/mail_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/currencies/currency_bar.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr const char* MAIL_READ_TAG = "MAIL_READ_TAG";
constexpr const char *COLLECT = "collect", *DELETE = "delete", *REWARDS = "contents/reward/icons";

struct MailComModel : BaseAlertComModel {
    std::string id;
};

void AddReward(ItemsLayoutViewModel& items, const MailRewardModel& reward) {
    const int32_t id = engine::ReadNumber<int32_t>(reward.itemID).value_or(0);
    switch (reward.type) {
        case RewardTypeIdentifies::CURRENCY_TYPE:
            items.currencys[id] += reward.count;
            break;
        case RewardTypeIdentifies::EXP_TYPE:
            items.currencys[CurrencyType::EXP] += reward.count;
            break;
        case RewardTypeIdentifies::STEP_TYPE:
            items.currencys[CurrencyType::STEP] += reward.count;
            break;
        case RewardTypeIdentifies::GEAR_TYPE:
            items.gears.push_back(id);
            break;
        case RewardTypeIdentifies::HERO_TYPE:
            items.heros.push_back(id);
            break;
        case RewardTypeIdentifies::SKIN_TYPE:
            items.skins.push_back(id);
            break;
        case RewardTypeIdentifies::PET_FRAGNEBT_TYPE:
            items.petFragments[id] += reward.count;
            break;
        case RewardTypeIdentifies::RUNE_TYPE:
            items.runes.push_back(id);
            break;
        case RewardTypeIdentifies::PASS_VIP:
            items.passVip = true;
            break;
        default:
            break;
    }
}

}  // namespace

// A letter: what it says and what it brings. Once that is collected, it can be deleted.
class MailCom : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&MailCom::OnCollectSuccess>(MessageType::Mail_Request_Collect_Success);
        Listen<&MailCom::OnDeleteSuccess>(MessageType::Mail_Request_Delete_Success);
        Listen<&MailCom::OnLettersCame>(MessageType::Mail_Request_Get_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<MailComModel>();
        const auto mail = shown ? player<MailMessageController>().FindMail(shown->id) : nullptr;
        if (!mail) return;
        SetText("title", engine::EscapeMarkup(mail->title));
        SetText("contents/message/Viewport/desc", engine::EscapeMarkup(mail->body));
        UpdateRewards(*mail);
        const bool canCollect = mail->HasRewardsLeft();
        const auto bind = [&](const char* part, bool isShown, std::function<void()> action) {
            auto* button = FindPart<ButtonCom>(part);
            if (!button) return;
            button->GetNode().SetActive(isShown);
            SetAction(button, action);
        };
        bind(COLLECT, canCollect,
             [id = mail->id] { player<MailMessageController>().RequestCollectMail(id); });
        bind(DELETE, !canCollect, [id = mail->id] { player<MailMessageController>().RequestDeleteMail(id); });
    }

  private:
    void OnCollectSuccess(Message&) {
        if (const auto* icons = FindPart<ItemsLayoutView>(REWARDS); icons && icons->IsActive())
            icons->LetCurrenciesFly();
        UpdateContents();
    }
    void OnDeleteSuccess(Message&) { BaseAlert::CloseAlert(std::string(MAIL_READ_TAG)); }
    void OnLettersCame(Message&) {
        if (const auto shown = GetModel<MailComModel>()) CloseLetterIfGone(shown->id, MAIL_READ_TAG);
    }

    void UpdateRewards(const MailModel& mail) {
        auto* icons = FindPart<ItemsLayoutView>(REWARDS);
        if (!icons) return;
        icons->GetNode().GetParent()->SetActive(mail.HasRewardsLeft());
        if (!mail.HasRewardsLeft()) return;
        ItemsLayoutViewModel items{.itemWidth = 96,
                                   .itemHeight = 96,
                                   .itemFontSize = 24,
                                   .itemStarSize = 22,
                                   .itemBgMergeSize = 3,
                                   .itemIconMergeSize = 3};
        for (const MailRewardModel& reward : mail.GetRewards()) AddReward(items, reward);
        icons->UpdateLayoutContent(items);
    }
};

void CloseLetterIfGone(const std::string& id, const std::string& tag) {
    if (player<MailMessageController>().FindMail(id)) return;
    BaseAlert::CloseAlert(tag);
    ShowTips("mail.gone");
}

void OpenMail(const std::string& id) {
    const auto mail = player<MailMessageController>().FindMail(id);
    if (mail && mail->GetType() == MailModel::MailTypeEnum::InviteGuild) return OpenInvitation(id);
    auto shown = std::make_shared<MailComModel>();
    shown->id = id;
    AlertPageModel alert{.title = GetText("alert.title.mail"), .range = {0, 0, 690, 900}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "MailCom";
    // What the letter brings flies there.
    alert.hasCurrencyBar = mail && mail->HasRewardsLeft();
    if (alert.hasCurrencyBar)
        alert.boarderCallback = [](engine::Node& boarder) {
            CurrencyBar::ShowAbove(boarder, {CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::COIN});
        };
    alert.model = shown;
    BaseAlert::ShowAlert(alert, std::string(MAIL_READ_TAG));
}

static const engine::RegisterComponent s_mailCom = engine::ComponentFields<MailCom>("MailCom");

}  // namespace game
