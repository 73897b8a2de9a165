#include "app/color_util.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "mail/mail_message_controller.h"
#include "mail/mail_model.h"
#include "mail/views/mail_com.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/pager/page_container_view.h"

namespace game {
namespace {

constexpr int MAX_ONE_PAGE_ITEM = 5, MAX_ONE_PAGE_NUM = 10;
constexpr const char *UNREAD = "#ffffff", *READ = "#8e97d6";

}  // namespace

// The player's letters, five on a page. Each look into the mailbox asks the server for new ones.
class MailBoxCom : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&MailBoxCom::ReloadModel>(
            MessageType::Mail_Request_Get_Success, MessageType::Mail_Request_Get_Failed,
            MessageType::Mail_Request_Collect_Success, MessageType::Mail_Request_Delete_Success);
    }

    void UpdateContents() override {
        if (auto* pager = GetPager()) pager->Init();
        for (int row = 0; row < MAX_ONE_PAGE_ITEM; ++row)
            if (auto* button = FindPart<ButtonCom>(GetRowPath(row).c_str()))
                SetAction(button, [this, row] {
                    if (const auto mail = GetMailOfRow(row)) OpenMail(mail->id);
                });
        ReloadModel();
        Run(DelayGetRequest());
    }

  private:
    static std::string GetRowPath(int row) { return fmt::format("CollectionPage/Root/Contents/row_{}", row); }
    PageContainerView* GetPager() { return FindPart<PageContainerView>("CollectionPage"); }

    engine::Routine DelayGetRequest() {
        co_await engine::NextFrame();
        player<MailMessageController>().RequestGetMails();
    }

    void ReloadModel() {
        m_mails = player<MailMessageController>().GetMails();
        ShowPart("nothing", m_mails.empty());
        if (auto* pager = GetPager()) {
            PageModel pages{.totalDataCount = int(m_mails.size()),
                            .dataInOnePage = MAX_ONE_PAGE_ITEM,
                            .numInOnePage = MAX_ONE_PAGE_NUM};
            pages.selectedColor = "#E2651FFF";
            pages.unselectedColor = "#8C5C33FF";
            pages.onPageChanged = [this](const PageNumberModel&) { UpdateMails(); };
            pager->ReloadPages(std::move(pages));
        }
        UpdateMails();
    }

    MailMessageController::Mail GetMailOfRow(int row) {
        auto* pager = GetPager();
        const PageNumberModel* page = pager ? pager->PageIndexData() : nullptr;
        const size_t place = page ? size_t((page->pageNum - 1) * MAX_ONE_PAGE_ITEM + row) : m_mails.size();
        return place < m_mails.size() ? m_mails[place] : nullptr;
    }

    void UpdateMails() {
        for (int row = 0; row < MAX_ONE_PAGE_ITEM; ++row) {
            engine::Node* node = GetNode().Find(GetRowPath(row));
            if (!node) continue;
            const auto mail = GetMailOfRow(row);
            node->SetActive(mail != nullptr);
            if (mail) UpdateMail(*node, *mail);
        }
    }

    static void UpdateMail(engine::Node& row, const MailModel& mail) {
        const auto set = [&](const char* part, const std::string& text) {
            auto* label = row.Find<engine::Text>(part);
            if (!label) return;
            label->SetText(engine::EscapeMarkup(text));
            label->SetColor(ColorUtil::HexColor(mail.collected ? READ : UNREAD));
        };
        set("frame/text", mail.title);
        set("frame/date", mail.GetDate());
        const bool isGift = mail.GetType() == MailModel::MailTypeEnum::Reward;
        if (auto* icon = row.Find<engine::Image>("frame/icon")) {
            icon->SetSprite(SpriteCache::GetSprite(isGift ? "icon_mail_gift" : "bg_friend_mail"));
            icon->GetNode().SetActive(!mail.collected);
        }
        if (engine::Node* ready = row.Find("ready")) ready->SetActive(mail.HasRewardsLeft());
    }

    MailMessageController::Mails m_mails;
};

static const engine::RegisterComponent s_mailBoxCom = engine::ComponentFields<MailBoxCom>("MailBoxCom");
static const Door s_mailBoxComDoor(Place::Mail, [] {
    AlertPageModel alert{.title = GetText("alert.title.mailbox"), .range = {0, 0, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "MailBoxCom";
    alert.model = std::make_shared<BaseAlertComModel>();
    BaseAlert::ShowAlert(alert);
});

}  // namespace game
