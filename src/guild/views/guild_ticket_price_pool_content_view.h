#pragma once
#include "app/custom_double.h"
#include "app/date_time.h"
#include "app/ordered_map.h"
#include "guild/guild_models.h"
#include "ui/base_view.h"

namespace game {

class Message;

struct GuildTicketPricePoolContentViewModel {
    // Whether he can buy the day's next ticket, has to walk for it, or has had them all.
    enum class TicketState { Enable = 0, Disable = 1, Sellout = 2 };

    GuildPricePoolModel priceModel;
    DateTime ticketActivityEndTime;  // universal
    int32_t purchaseTime = 0;        // tickets that he has bought today
    CustomDouble todayStepsCount;
    OrderedMap<int32_t, CustomDouble> currencysRewardFromTicket;

    CustomDouble GetNextStepsCount() const;  // what the next ticket needs
    TicketState GetTicketState() const;

    // What the server tells of the draw, and how far he has walked today.
    static GuildTicketPricePoolContentViewModel Read(const Message& answer);
};

// What can be won in the guild's draw, and the way to a ticket.
class GuildTicketPricePoolContentView : public BaseView {
  public:
    void UpdateViewContent(GuildTicketPricePoolContentViewModel viewModel);

    void OnActivate() override;
    void UpdateMe() override;

  private:
    void OnReceivePurchaseTicketSuccessMessage(Message& message);
    void UpdatePurchaseContent();

    GuildTicketPricePoolContentViewModel m_viewModel;
    DateTime m_askedFor;  // the end of the last draw after which it has asked for the next one
    DateTime m_day;       // whose tickets it shows
};

}  // namespace game
