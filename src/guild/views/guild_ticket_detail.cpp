#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "guild/guild_events.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_ticket_item_cell_view.h"
#include "proto/wallet_records.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr GuildBox TICKET_DETAIL_BOX{AlertTagIdentifies::GUILD_TICKET_DETAIL, "guild.ticket.detail",
                                     "GuildTicketDetail", 800};

struct GuildTicketDetailAlertModel : BaseAlertComModel {
    std::vector<int32_t> ticketNumber;
    OrderedMap<int32_t, CustomDouble> currencysRewardFromTicket;
    Torvane::Game::PBServerRewardModel rewardModel;
};

}  // namespace

// A ticket that the player has just bought: its number, what it has brought him and his guild, and the prize
// that it has added to the draw.
class GuildTicketDetail : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<GuildTicketDetailAlertModel>();
        if (!shown) return;
        if (engine::Node* place = GetNode().Find("content/numberTicket/ticket"))
            GuildTicketItemCellView::ShowIn(*place, shown->ticketNumber);
        ItemsLayoutViewModel reward{
            .itemWidth = 90, .itemHeight = 90, .itemFontSize = 18, .itemStarSize = 14, .itemBgMergeSize = 3};
        ItemsLayoutViewModel prize = reward;
        reward.currencys = shown->currencysRewardFromTicket;
        ItemsLayoutViewModel::UpdateLayoutViewModel(prize, shown->rewardModel);
        if (auto* grid = FindPart<ItemsLayoutView>("content/selfRewardDetail/grid"))
            grid->UpdateLayoutContent(reward);
        if (auto* grid = FindPart<ItemsLayoutView>("content/addPoolDetail/grid"))
            grid->UpdateLayoutContent(prize);
    }
};

void OpenGuildTicketDetail(const Message& answer, const OrderedMap<int32_t, CustomDouble>& rewards) {
    auto shown = std::make_shared<GuildTicketDetailAlertModel>();
    shown->ticketNumber = GuildEvents::RevertGuildTicketStringToList(
        answer.Get<std::string>(Identifies::GUILD_TICKET_OPEN_INFO));
    shown->currencysRewardFromTicket = rewards;
    shown->rewardModel =
        answer.Get<Torvane::Game::PBServerRewardModel>(Identifies::GUILD_TICKET_SET_POOL_ITEM);
    TICKET_DETAIL_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildTicketDetail =
    engine::ComponentFields<GuildTicketDetail>("GuildTicketDetail");

}  // namespace game
