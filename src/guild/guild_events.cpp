#include "guild/guild_events.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/own_guild.h"
#include "net/api_manager.h"
#include "net/outcome.h"
#include "player/announced_calls.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/paid_calls.h"
#include "player/stored_feature.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "steps/step_days.h"
#include "steps/step_models.h"

namespace game {
namespace {

using namespace marchlit::protobuf;
using Torvane::Game::PBServerGuildModel;
using Type = MessageType;
using Id = Identifies;

const PaidCall CHECK_IN("guildCheckIn",
                        AnnouncedCall{APIManager::Request_GuildEventCheckInStart,
                                      Type::Model_Guild_EventCheckInStart_Success,
                                      Type::Model_Guild_EventCheckInStart_Failed, Type::Undefine},
                        &GuildEvents::TakeCheckIn);
constexpr AnnouncedCall CLAIM{APIManager::Request_GuildEventCheckInClaimReward,
                              Type::Model_Guild_EventCheckInClaimReward_Success,
                              Type::Model_Guild_EventCheckInClaimReward_Failed, Type::Undefine};
constexpr AnnouncedCall ENTER_LOTTERY{APIManager::Request_GuildEventLotteryEnter,
                                      Type::Model_Guild_EventLotteryEnter_Success,
                                      Type::Model_Guild_EventLotteryEnter_Failed};
const PaidCall BUY_TICKET("guildTicket",
                          AnnouncedCall{APIManager::Request_GuildEventLotteryBuyTicket,
                                        Type::Model_Guild_EventLotteryBuyTicket_Success,
                                        Type::Model_Guild_EventLotteryBuyTicket_Failed},
                          &GuildEvents::TakeTicket);
constexpr AnnouncedCall CURRENT_TICKETS{APIManager::Request_GuildEventLotteryGetCurrentTickets,
                                        Type::Model_Guild_EventLotteryGetCurrentTickets_Success,
                                        Type::Model_Guild_EventLotteryGetCurrentTickets_Failed};
constexpr AnnouncedCall LAST_TICKETS{APIManager::Request_GuildEventLotteryGetLastTickets,
                                     Type::Model_Guild_EventLotteryGetLastTickets_Success,
                                     Type::Model_Guild_EventLotteryGetLastTickets_Failed};

// The server puts the player's own entry first.
int32_t GetClaimed(const PBServerGuildModel& guild) {
    return guild.eventcheckinplayer().empty() ? 0 : guild.eventcheckinplayer(0).rewardsclaimed();
}

// Nothing when he has left it meanwhile.
GuildModel* FindOwnGuild(const UserModel& player, const PBServerGuildModel& told) {
    const bool isOwn = player.guildModel && player.guildModel->guildID == told._id();
    return isOwn ? player.guildModel.get() : nullptr;
}

template <class Reply>
std::vector<std::string> GetTickets(const Reply& reply) {
    return {reply.tickets().begin(), reply.tickets().end()};
}

}  // namespace

// ---------------------------------------------------------------------------------------------- signing in

void GuildEvents::ClearCheckInMark() {
    FlagModel& flags = model().flagModel;
    flags.guildLastSignInTime = AppClock::UtcNow();
    flags.guildSignInStatus = false;
    STORED_FLAGS.save(model());
    MessageCenter::SendMessage(TypableMessage(Type::View_Guild_UpdateBadge));
}

// Who has looked needn't be called any more, whatever the server says.
void GuildEvents::Guild_RequestEventCheckInEnter() {
    APIManager::Request_GuildEventCheckInEnter(
        [self = engine::Ref(this), own = OwnGuild(model())](const Response& response) {
            if (!self) return;
            if (!response.isSuccess) {
                TellOutcome(Type::Model_Guild_EventCheckInEnter_Failed, response);
                return self->ClearCheckInMark();
            }
            if (!response.data || !response.data->guildeventcheckinenter().has_guild()) return;
            const PBServerGuildModel& record = response.data->guildeventcheckinenter().guild();
            if (GuildModel* guild = own.Find(self->model()))
                guild->eventCheckInTotalCheckIns = record.eventcheckintotalcheckins();
            self->m_hasCheckedIn =
                !record.eventcheckinplayer().empty() && record.eventcheckinplayer(0).checkedin();
            if (self->model().flagModel.guildSignInStatus) self->ClearCheckInMark();
            MessageCenter::SendMessage(TypableMessage(Type::Model_Guild_EventCheckInEnter_Success)
                                           .Add(Id::GUILD_IS_SIGNED, self->m_hasCheckedIn)
                                           .Add(Id::GUILD_CLAIM_REWARD_COUNT, GetClaimed(record)));
        });
}

void GuildEvents::CheckIn(bool isPremium) {
    if (m_hasCheckedIn) return ShowTips("guild.sign.signedToday");
    if (!isPremium) return Guild_RequestEventCheckInStart(false);
    player<Wallet>().AffordSpendCurrencyWithSubmit(
        CurrencyType::GEM, GUILD_SENIOR_SIGN_PRICE,
        [self = engine::Ref(this)] {
            if (self && !self->m_hasCheckedIn) self->Guild_RequestEventCheckInStart(true);
        },
        GUILD_SENIOR_SIGN_PRICE);
}

void GuildEvents::Guild_RequestEventCheckInStart(bool isPremium) {
    GuildEventCheckInStartRequest request;
    request.set_ispremium(isPremium);
    request.set_placeholder(true);
    player<PaidCalls>().Send(CHECK_IN, request);
}

bool GuildEvents::TakeCheckIn(const GuildEventCheckInStartRequest& request, const APIResponseData& answer,
                              Message& success) {
    if (!answer.guildeventcheckinstart().has_guild()) return false;
    const auto& reply = answer.guildeventcheckinstart();
    if (GuildModel* guild = FindOwnGuild(model(), reply.guild())) {
        guild->eventCheckInTotalCheckIns = reply.guild().eventcheckintotalcheckins();
        guild->guildPoint = reply.guild().points();
    }
    player<GuildController>().UpdateGuildMemberData(reply.member());
    Wallet& wallet = player<Wallet>();
    wallet.EarnCurrency(CurrencyPriceModel(request.ispremium() ? FixedRules::GUILD_SENIOR_CHECKIN
                                                               : FixedRules::GUILD_NORMAL_CHECKIN),
                        true);
    if (request.ispremium()) wallet.SpendCurrency(CurrencyType::GEM, GUILD_SENIOR_SIGN_PRICE, true);
    STORED_FLAGS.save(model());
    m_hasCheckedIn = true;
    success.Add(Id::GUILD_IS_SIGNED, true).Add(Id::GUILD_IS_PREMIUM, request.ispremium());
    // Only some answers tell of the player's chests.
    if (!reply.guild().eventcheckinplayer().empty())
        success.Add(Id::GUILD_CLAIM_REWARD_COUNT, GetClaimed(reply.guild()));
    return true;
}

void GuildEvents::Guild_RequestEventCheckInClaimReward() {
    player<AnnouncedCalls>().Send(CLAIM, [](const APIResponseData& answer, Message& success) {
        if (!answer.guildeventcheckinclaimreward().has_guild()) return false;
        success.Add(Id::GUILD_CLAIM_REWARD_COUNT, GetClaimed(answer.guildeventcheckinclaimreward().guild()));
        return true;
    });
}

// --------------------------------------------------------------------------------------------- the lottery

bool GuildEvents::HasNewLottery() const {
    return model().flagModel.guildLotteryNewFlag && player<FeatureGates>().IsFunctionOpen_GuildTicket();
}

void GuildEvents::Guild_RequestEventLotteryEnter() {
    player<AnnouncedCalls>().Send(ENTER_LOTTERY, [this](const APIResponseData& answer, Message& success) {
        if (!answer.guildeventlotteryenter().has_guild()) return false;
        const auto& reply = answer.guildeventlotteryenter();
        FlagModel& flags = model().flagModel;
        if (flags.guildLotteryNewFlag) {
            flags.guildLastLotteryTime = AppClock::UtcNow();
            flags.guildLotteryNewFlag = false;
            STORED_FLAGS.save(model());
            MessageCenter::SendMessage(TypableMessage(Type::View_Guild_UpdateBadge));
        }
        success.Add(Id::GUILD_TICKET_PRICE_POOL, GuildPricePoolModel(reply.guild()))
            .Add(Id::GUILD_TICKET_PURCHASE_TIME, GetGuildLotteryPurchaseTime(reply.guild()))
            .Add(Id::GUILD_TICKET_CONTRIBTE, reply.earncontribution())
            .Add(Id::GUILD_TICKET_POINT, reply.earnpoints())
            .Add(Id::GUILD_TICKET_END_TIME, DateTime::ParseOrMin(reply.endtime()).ToUniversalTime());
        return true;
    });
}

void GuildEvents::BuyTicket(int32_t purchased) {
    const auto& thresholds = FixedRules::GUILD_TICKET_STEP_CONFIG;
    if (purchased < 0 || purchased >= int32_t(thresholds.size())) return;
    const int32_t steps = player<StepDays>().GetTodayActivity().totalSteps;
    if (steps < thresholds[size_t(purchased)]) return ShowTips("guild.ticket.purchaseNotEnoughSteps");
    player<Wallet>().AffordSpendCurrencyWithSubmit(
        CurrencyType::GEM, GUILD_TICKET_PURCHASE_PRICE,
        [self = engine::Ref(this), steps] {
            if (self) self->Guild_RequestEventLotteryBuyTicket(steps);
        },
        GUILD_TICKET_PURCHASE_PRICE);
}

void GuildEvents::Guild_RequestEventLotteryBuyTicket(int32_t steps) {
    GuildEventLotteryBuyTicketRequest request;
    request.set_todaysteps(steps);
    request.set_offset(GetUTCOffsetTime());
    player<PaidCalls>().Send(BUY_TICKET, request);
}

bool GuildEvents::TakeTicket(const GuildEventLotteryBuyTicketRequest&, const APIResponseData& answer,
                             Message& success) {
    if (!answer.guildeventlotterybuyticket().has_guild()) return false;
    const auto& reply = answer.guildeventlotterybuyticket();
    if (GuildModel* guild = FindOwnGuild(model(), reply.guild())) guild->guildPoint = reply.guild().points();
    player<GuildController>().UpdateGuildMemberData(reply.member());
    player<Wallet>().SpendCurrency(CurrencyType::GEM, GUILD_TICKET_PURCHASE_PRICE, true);
    success.Add(Id::GUILD_TICKET_OPEN_INFO, reply.ticket())
        .Add(Id::GUILD_TICKET_PURCHASE_TIME, GetGuildLotteryPurchaseTime(reply.guild()))
        .Add(Id::GUILD_TICKET_PRICE_POOL, GuildPricePoolModel(reply.guild()))
        .Add(Id::GUILD_TICKET_SET_POOL_ITEM, reply.prize());
    return true;
}

void GuildEvents::Guild_RequestEventLotteryCurrentTickets() {
    player<AnnouncedCalls>().Send(CURRENT_TICKETS, [](const APIResponseData& answer, Message& success) {
        if (!answer.has_guildeventlotterygetcurrenttickets()) return false;
        success.Add(Id::GUILD_TICKET_LIST, GetTickets(answer.guildeventlotterygetcurrenttickets()));
        return true;
    });
}

void GuildEvents::Guild_RequestEventLotteryLastTickets() {
    player<AnnouncedCalls>().Send(LAST_TICKETS, [](const APIResponseData& answer, Message& success) {
        if (!answer.has_guildeventlotterygetlasttickets()) return false;
        const auto& reply = answer.guildeventlotterygetlasttickets();
        success.Add(Id::GUILD_TICKET_OPEN_INFO, reply.lastwinningticket())
            .Add(Id::GUILD_TICKET_LIST, GetTickets(reply));
        return true;
    });
}

// ------------------------------------------------------------------------------------------------- tickets

std::vector<int32_t> GuildEvents::RevertGuildTicketStringToList(const std::string& ticket) {
    std::vector<int32_t> digits;
    for (const char digit : ticket)
        if (digit >= '0' && digit <= '9') digits.push_back(digit - '0');
    return digits;
}

bool GuildEvents::CheckLuckyNumber(const std::vector<int32_t>& open, const std::vector<int32_t>& target) {
    return open == target;
}

int32_t GuildEvents::GetGuildLotteryPurchaseTime(const PBServerGuildModel& guild) {
    return guild.eventlotteryplayer().empty() ? 0 : guild.eventlotteryplayer(0).ticketspurchased();
}

int32_t GuildEvents::GetUTCOffsetTime() {
    const DateTime now = AppClock::UtcNow();
    return int32_t((now - now.ToLocalTime()).TotalMinutes());
}

}  // namespace game
