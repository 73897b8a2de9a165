#include "server/greetings.h"

#include "proto/quests_config.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/invitations.h"
#include "server/mailbox.h"
#include "server/rivals.h"
#include "server/world.h"

namespace server {

using namespace Torvane::Game;

Greetings::Greetings(const Common& common) : m_common(common) {
    m_common.mailbox.AddSender([this](Member& member) { PostWhatIsDue(member); });
}

int Greetings::GetOccasion(const Member& member, const PBServerLetter& letter) const {
    const Time now = m_common.world.now();
    if (letter.occasion() == "first") return 1;
    if (letter.occasion() == "week") return int((now - ToTime(member.joined())) / std::chrono::weeks(1));
    if (letter.occasion() != "season") return 0;
    // The table's times are local: a day later the season has begun everywhere.
    for (const auto& entry : m_common.content.Get<PBSeasonpassConfigDatabase>().configs_map())
        if (ToTime(entry.value().starttime()) + std::chrono::days(1) <= now &&
            now < ToTime(entry.value().endtime()))
            return entry.key();
    return 0;
}

void Greetings::PostWhatIsDue(Member& member) {
    for (const auto& entry : m_common.content.Get<PBServerLetterDatabase>().configs_map()) {
        const PBServerLetter& letter = entry.value();
        const int occasion = GetOccasion(member, letter);
        if (occasion == 0 || member.record().userlevel() < letter.needplayerlevel()) continue;
        auto* greetings = member.mutable_greetings();
        auto found = std::find_if(greetings->begin(), greetings->end(),
                                  [&](const auto& each) { return each.letter_id() == entry.key(); });
        auto& greeting = found == greetings->end() ? *greetings->Add() : *found;
        if (greeting.occasion() == occasion) continue;
        greeting.set_letter_id(entry.key());
        greeting.set_occasion(occasion);
        const std::vector<Rival>& rivals = m_common.rivals.ByPower();
        const std::string friends =
            rivals.empty() ? "" : rivals[m_common.world.roll() % rivals.size()].ShortId();
        m_common.mailbox.Post(member, letter.lettername(), {Invitations::GetCode(friends)});
    }
}

}  // namespace server
