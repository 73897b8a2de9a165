#include "mail/mail_model.h"

#include "engine/base/json.h"
#include "engine/base/text_values.h"
#include "proto/mail_records.pb.h"

namespace game {
namespace {

using Type = MailModel::MailTypeEnum;

constexpr double DAYS_KEPT = 14;
constexpr std::pair<const char*, Type> SERVER_TYPES[] = {
    {"guildInvite", Type::InviteGuild}, {"guildKick", Type::KickOutGuild}, {"guildQuit", Type::QuitGuild}};
constexpr std::pair<const char*, Type> STORED_TYPES[] = {{"InviteGuild", Type::InviteGuild},
                                                         {"KickOutGuild", Type::KickOutGuild},
                                                         {"QuitGuild", Type::QuitGuild},
                                                         {"Reward", Type::Reward}};

Type FindType(const auto& names, const std::string& text) {
    for (const auto& [name, type] : names)
        if (text == name) return type;
    return Type::Reward;
}

// Rewards whose amount is no number are left out.
std::string WriteRewards(const Torvane::Game::PBServerMailModel& record) {
    engine::Json::List rewards;
    for (const auto& reward : record.rewards())
        if (const auto count = engine::ReadNumber<double>(reward.quantity()))
            rewards.push_back(engine::Json::Object{
                {"itemID", reward.itemid()}, {"type", reward.type()}, {"count", *count}});
    return engine::Json(rewards).Write();
}

}  // namespace

MailModel::MailModel(const Torvane::Game::PBServerMailModel& record) {
    const DateTime posted = DateTime::ParseOrMin(record.date());
    const Type type = FindType(SERVER_TYPES, record.type());
    UUID = id = record._id();
    title = record.title();
    body = record.description();
    collected = record.collected();
    dateBinary = posted.ToBinary();
    date = GetDate();
    for (const auto& [name, stored] : STORED_TYPES)
        if (stored == type) mailType = name;
    rewords = type == Type::Reward ? WriteRewards(record) : "[]";
    if (type == Type::InviteGuild) guildID = record.guild()._id();
}

bool MailModel::TakeWords(const Torvane::Game::PBServerMailModel& record) {
    if (title == record.title() && body == record.description()) return false;
    title = record.title();
    body = record.description();
    return true;
}

Type MailModel::GetType() const { return FindType(STORED_TYPES, mailType); }

std::vector<MailRewardModel> MailModel::GetRewards() const {
    std::vector<MailRewardModel> rewards;
    for (const engine::Json& reward : engine::Json::Parse(rewords).Elements())
        rewards.push_back({.itemID = reward["itemID"].Text(),
                           .type = int32_t(reward["type"].Whole()),
                           .count = reward["count"].Number()});
    return rewards;
}

bool MailModel::IsOldAt(DateTime moment) const {
    return (moment - DateTime::FromBinary(dateBinary).ToUniversalTime()).TotalDays() >= DAYS_KEPT;
}

}  // namespace game
