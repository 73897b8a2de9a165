#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "guild/guild_events.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_ticket_lists.h"
#include "guild/views/guild_ticket_price_pool_content_view.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

using Id = Identifies;

constexpr GuildBox TICKET_BOX{AlertTagIdentifies::GUILD_TICKET, "guild.ticket.title", "GuildTicket", 1200};

// Each tab's content, and what asks the server for it.
struct Tab {
    const char* content;
    void (GuildEvents::*ask)();
};
constexpr Tab PRICE_POOL{"Contents/content_1/prizePool", &GuildEvents::Guild_RequestEventLotteryEnter},
    PACKAGE_TICKET{"Contents/content_2/ticketPackage", &GuildEvents::Guild_RequestEventLotteryCurrentTickets},
    HISTORY_TICKET{"Contents/content_3/ticketHistory", &GuildEvents::Guild_RequestEventLotteryLastTickets};
constexpr Tab TABS[] = {PRICE_POOL, PACKAGE_TICKET, HISTORY_TICKET};

struct GuildTicketAlertModel : BaseAlertComModel {
    GuildTicketPricePoolContentViewModel pricePoolViewModel;
};

}  // namespace

// The guild's draw: the prizes, the player's tickets, and how the last one went. Each tab is shown when the
// server has told what is new there.
class GuildTicket : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        using Type = MessageType;
        Listen<&GuildTicket::OnReceiveLastTicketContent>(
            Type::Model_Guild_EventLotteryGetLastTickets_Success);
        Listen<&GuildTicket::OnReceiveCurrentTicketContent>(
            Type::Model_Guild_EventLotteryGetCurrentTickets_Success);
        Listen<&GuildTicket::OnReceivePrizePoolContent>(Type::Model_Guild_EventLotteryEnter_Success);
        Listen<&GuildTicket::OnReceiveEnterFaildedMessage>(Type::Model_Guild_EventLotteryEnter_Failed);
    }

    // The first tab has its content already.
    void UpdateContents() override {
        const auto shown = GetModel<GuildTicketAlertModel>();
        TabBar* bar = GetTabBar();
        if (!shown || !bar) return;
        bar->Choose(0);
        ShowPrizePool(shown->pricePoolViewModel);
        Listen<&GuildTicket::OnTabBarSelect>(bar->onSelect());
    }

  private:
    TabBarViewController* GetTabs() const {
        return FindPart<TabBarViewController>("content/TabBarViewController");
    }
    TabBar* GetTabBar() const {
        TabBarViewController* tabs = GetTabs();
        return tabs ? tabs->tabBar() : nullptr;
    }

    void OnTabBarSelect(TabBar& bar, TabBarItem& chosen) {
        const size_t index = bar.IndexOf(chosen);
        if (index >= std::size(TABS)) return;
        if (engine::Node* content = GetTabs()->GetNode().Find(TABS[index].content)) content->SetActive(false);
        (player<GuildEvents>().*TABS[index].ask)();
    }

    // The content of a tab, in sight from now on.
    template <class View>
    View* ShowTab(const Tab& tab) const {
        TabBarViewController* tabs = GetTabs();
        View* view = tabs ? tabs->GetNode().Find<View>(tab.content) : nullptr;
        if (view) view->GetNode().SetActive(true);
        return view;
    }
    void ShowPrizePool(GuildTicketPricePoolContentViewModel shown) const {
        if (auto* view = ShowTab<GuildTicketPricePoolContentView>(PRICE_POOL))
            view->UpdateViewContent(std::move(shown));
    }

    void OnReceivePrizePoolContent(Message& answer) {
        ShowPrizePool(GuildTicketPricePoolContentViewModel::Read(answer));
    }
    void OnReceiveCurrentTicketContent(Message& answer) {
        if (auto* view = ShowTab<GuildTicketPackageContentView>(PACKAGE_TICKET))
            view->UpdateContents(answer.Get<std::vector<std::string>>(Id::GUILD_TICKET_LIST));
    }
    void OnReceiveLastTicketContent(Message& answer) {
        if (auto* view = ShowTab<GuildTicketHistoryContentView>(HISTORY_TICKET))
            view->UpdateContent(answer.Get<std::string>(Id::GUILD_TICKET_OPEN_INFO),
                                answer.Get<std::vector<std::string>>(Id::GUILD_TICKET_LIST));
    }
    void OnReceiveEnterFaildedMessage(Message&) { TICKET_BOX.Close(); }
};

void OpenGuildTicket(const Message& answer) {
    auto shown = std::make_shared<GuildTicketAlertModel>();
    shown->pricePoolViewModel = GuildTicketPricePoolContentViewModel::Read(answer);
    TICKET_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildTicket = engine::ComponentFields<GuildTicket>("GuildTicket");

}  // namespace game
