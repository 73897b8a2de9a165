#include "app/identifies.h"
#include "app/texts.h"
#include "assets/image_cache_manager.h"
#include "engine/scene/component_type.h"
#include "engine/ui/raw_image.h"
#include "mail/announcements.h"
#include "mail/page_paths.h"
#include "mail/views/forum.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/pager/page_container_view.h"
#include "ui/tips/wait_for_response_page.h"

namespace game {
namespace {

constexpr int MAX_ONE_PAGE_ITEM_COUNT = 3, MAX_ONE_PAGE_NUM_COUNT = 10;

struct AnnouncementAlertModel : BaseAlertComModel {
    std::vector<Announcement> data;
};

}  // namespace

// The news, three on a page. Each is a picture that comes over the network; a touch opens what it is about.
class AnnouncementDetail : public BaseAlertComponent {
  public:
    void OnDeactivate() override {
        BaseAlertComponent::OnDeactivate();
        FinishWaiting();
    }

    void UpdateContents() override {
        ImageCacheManager::Instance().ClearOvertimeData();
        const auto shown = GetModel<AnnouncementAlertModel>();
        if (shown) m_news = shown->data;
        ShowPart("nothing", m_news.empty());
        auto* pager = GetPager();
        if (!pager) return;
        pager->Init();
        PageModel pages{.totalDataCount = int(m_news.size()),
                        .dataInOnePage = MAX_ONE_PAGE_ITEM_COUNT,
                        .numInOnePage = MAX_ONE_PAGE_NUM_COUNT};
        pages.selectedColor = "#E2651FFF";
        pages.unselectedColor = "#8C5C33FF";
        pages.onPageChanged = [this](const PageNumberModel&) { UpdateAnnoucnmentItem(); };
        pager->ReloadPages(std::move(pages));
        UpdateAnnoucnmentItem();
    }

  private:
    static std::string GetItemPath(int slot) {
        return fmt::format("CollectionPage/Root/Contents/item{}", slot);
    }
    PageContainerView* GetPager() { return FindPart<PageContainerView>("CollectionPage"); }

    void UpdateAnnoucnmentItem() {
        const PageNumberModel* page = GetPager()->PageIndexData();
        const size_t first = page ? size_t(page->pageNum - 1) * MAX_ONE_PAGE_ITEM_COUNT : m_news.size();
        FinishWaiting();
        ++m_turn;
        for (int slot = 0; slot < MAX_ONE_PAGE_ITEM_COUNT; ++slot) {
            ShowPart(GetItemPath(slot), false);
            if (first + size_t(slot) < m_news.size()) LoadItem(slot, m_news[first + size_t(slot)]);
        }
        if (m_waiting > 0) WaitForResponsePage::Open();
    }

    void LoadItem(int slot, const Announcement& announcement) {
        ++m_waiting;
        SetAction(FindPart<ButtonCom>(GetItemPath(slot).c_str()),
                  [url = announcement.url] { Forum::OpenForum(url); });
        ImageCacheManager::Instance().LoadLocalOrDownload(announcement.thumbnail, *this,
                                                          [this, slot, turn = m_turn](auto picture) {
                                                              if (turn == m_turn)
                                                                  ShowItem(slot, std::move(picture));
                                                          });
    }

    // Without a picture it still leads to its page.
    void ShowItem(int slot, std::shared_ptr<engine::Picture> picture) {
        if (auto* image = FindPart<engine::RawImage>((GetItemPath(slot) + "/contentRawImage").c_str()))
            image->SetPicture(std::move(picture));
        ShowPart(GetItemPath(slot), true);
        if (--m_waiting == 0) WaitForResponsePage::Close();
    }

    void FinishWaiting() {
        if (std::exchange(m_waiting, 0) > 0) WaitForResponsePage::Close();
    }

    std::vector<Announcement> m_news;
    int m_turn = 0;  // pictures of a page that was left come too late
    int m_waiting = 0;
};

static const engine::RegisterComponent s_announcementDetail =
    engine::ComponentFields<AnnouncementDetail>("AnnouncementDetail");

static const AlertOpener s_opener(PagePaths::Announcements, [](const ItemMap& parameters) {
    auto model = std::make_shared<AnnouncementAlertModel>();
    model->data = parameters.Get<std::vector<Announcement>>(Identifies::AlertModel);
    AlertPageModel alert{.title = GetText("announcement.title"), .range = {0, 0, 690, 1000}};
    alert.bundleName = "ab_startup.ab";
    alert.templateName = "AnnouncementDetail";
    alert.model = model;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::ANNOUNCEMENT_DETAIL);
});

}  // namespace game
