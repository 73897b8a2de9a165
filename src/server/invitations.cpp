/*
 * Gives each member a code made from his short id, lets another member bind himself to it, and
 * pays awards by letter. Followers come from two places: members whose invitation names him as
 * owner, and rivals listed in his own invitation. Entering, listing followers and fetching mail
 * run WorkOutFollowers, which adds the rivals that have fallen due and then rewards the levels
 * they have reached. Lists of claimed award ids keep an award from being paid twice.
 */
#include "server/invitations.h"

#include "proto/invitations_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/fate.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/pages.h"
#include "server/people.h"
#include "server/rivals.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using namespace std::chrono;
using Torvane::Game::PBCDkeyAwardConfig;
using Torvane::Game::PBCDkeyAwardConfigDatabase;

// A member can bind a code up to level 29 and gains rival followers from level 33 on. The first
// limit also decides which rivals may follow.
constexpr int BIND_BELOW_LEVEL = 30, SHARE_FROM_LEVEL = 33;
constexpr int FOLLOWERS_A_PAGE = 6;
constexpr int NEEDS_LEVEL = 2;  // the type of an award's condition
constexpr days FOLLOWED_EVERY(6);
constexpr int MOST_RIVALS = 12;
constexpr int FIRST_LEVEL = 4, LEVELS_A_DAY = 2;  // of a rival who follows

// Letters and digits that nobody mixes up.
constexpr std::string_view SIGNS = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
constexpr int LENGTH = 6;

// In the table, 3 means a currency, too.
std::vector<Reward> ReadCurrencies(const IntColumn& types, const IntColumn& itemIds,
                                   const IntColumn& amounts) {
    std::vector<Reward> rewards = ReadAwards(types, itemIds, amounts);
    for (Reward& reward : rewards)
        if (reward.type() == 3) reward.set_type(RewardType::Currency);
    return rewards;
}

bool Follows(const marchlit::server::Invitation& invitation, const std::string& shortId) {
    return std::any_of(invitation.followers().begin(), invitation.followers().end(),
                       [&](const auto& follower) { return follower.short_id() == shortId; });
}

// Level 4 at the start and two more for each full day since, capped at the rival's own level:
// after 3 days and 20 hours that is 4 + 2 * 3 = 10, or 8 for a rival of level 8.
int GetLevel(const marchlit::server::Follower& follower, const Rival& rival, Time now) {
    const auto followed = floor<days>(now - ToTime(follower.since()));
    return int(std::min<int64_t>(rival.level, FIRST_LEVEL + LEVELS_A_DAY * followed.count()));
}

}  // namespace

Invitations::Invitations(Answers& answers, const Common& common) : m_common(common) {
    answers.Add("recommend/enter", this, &Invitations::Enter);
    answers.Add("recommend/bindCode", this, &Invitations::Bind);
    answers.Add("recommend/claimReward", this, &Invitations::Claim);
    answers.Add("recommend/getFollowers", this, &Invitations::GetFollowers);
    // Runs inside the mailbox's PostWhatIsDue. Post only adds a letter and doesn't call the
    // senders again, so rewards posted from here start no further round.
    m_common.mailbox.AddSender([this](Member& member) { WorkOutFollowers(member); });
}

// The code is the short id, shuffled: neighbours get codes that look nothing alike.
std::string Invitations::GetCode(const std::string& shortId) {
    // The factor is odd, so multiplying modulo 2^30 gives ids below 2^30 different codes; ids that
    // differ by 2^30 share one. Overflow of the 64-bit product does no harm, because 2^30 divides
    // 2^64.
    uint64_t number = std::strtoull(shortId.c_str(), nullptr, 10) * 387'420'489 % (1ull << (5 * LENGTH));
    std::string code;
    // Lowest five bits first. Short id 1 gives 387420489, whose digits to the base 32 are 9, 10,
    // 4, 15, 17 and 11 from the low end, hence BC6HKD.
    for (int i = 0; i < LENGTH; ++i, number /= SIGNS.size()) code += SIGNS[number % SIGNS.size()];
    return code;
}

// Computes the code of each candidate and compares. Blanks and case in the typed text don't
// matter, members come before rivals, and an empty string means that nobody has the code.
std::string Invitations::FindByCode(const std::string& typed) const {
    std::string code;
    for (const unsigned char c : typed)
        if (!std::isspace(c)) code += char(std::toupper(c));
    for (const Member& member : m_common.state.members())
        if (GetCode(member.record().shortid()) == code) return member.record().shortid();
    for (const Rival& rival : m_common.rivals.ByPower())
        if (GetCode(rival.ShortId()) == code) return rival.ShortId();
    return "";
}

std::vector<std::string> Invitations::FindFollowers(const Member& member) const {
    std::vector<std::string> followers;
    for (const Member& other : m_common.state.members())
        if (other.invitation().owner() == member.record().shortid())
            followers.push_back(other.record().shortid());
    for (const auto& rival : member.invitation().followers()) followers.push_back(rival.short_id());
    return followers;
}

Outcome Invitations::Enter(Member& member, const RecommendEnterRequest& request, Payload& payload) {
    if (request.userlevel() > 0) member.mutable_record()->set_userlevel(request.userlevel());
    WorkOutFollowers(member);
    auto& reply = *payload.mutable_recommendenter();
    reply.set_recommendcode(GetCode(member.record().shortid()));
    reply.set_followercount(int(FindFollowers(member).size()));
    if (const auto owner = m_common.people.Find(member.invitation().owner()))
        *reply.mutable_bindmember() = *owner;
    return Yes();
}

Outcome Invitations::Bind(Member& member, const RecommendBindCodeRequest& request, Payload& payload) {
    const std::string shortId = FindByCode(request.recommendcode());
    const auto owner = m_common.people.Find(shortId);
    if (!owner) return No("code");
    if (shortId == member.record().shortid()) return No("code.own");
    auto& invitation = *member.mutable_invitation();
    // The same code again is a call whose answer was lost.
    if (invitation.owner() != shortId) {
        // The level limit is asked only with the first code, so a repeated call still gets its yes
        // when the member has passed level 29 in between.
        if (!invitation.owner().empty()) return No("code.again");
        if (member.record().userlevel() >= BIND_BELOW_LEVEL) return No("code.level");
        invitation.set_owner(shortId);
    }
    *payload.mutable_recommendbindcode()->mutable_bindmember() = *owner;
    return Yes();
}

// Pays once. The game asks until it has heard a yes.
Outcome Invitations::Claim(Member& member, const RecommendClaimRewardRequest& request, Payload&) {
    auto& invitation = *member.mutable_invitation();
    if (invitation.owner().empty()) return No("code.first");
    const auto* award = m_common.content.Find<PBCDkeyAwardConfigDatabase>(request.rewardid());
    if (!award) return No("reward");
    const auto& claimed = invitation.claimed();
    if (std::find(claimed.begin(), claimed.end(), request.rewardid()) != claimed.end()) return Yes();
    invitation.add_claimed(request.rewardid());
    const auto owner = m_common.people.Find(invitation.owner());
    m_common.mailbox.Post(
        member, "friend_reward", {owner ? owner->username() : ""},
        ReadCurrencies(award->userawardtypes(), award->userawarditemids(), award->userawarditemnums()));
    // The owner may be a rival, since their codes are accepted too; then there is no member to
    // write to.
    if (Member* other = m_common.members.FindByShortId(invitation.owner()))
        ThankOwner(*other, member.record().username(), *award);
    return Yes();
}

Outcome Invitations::GetFollowers(Member& member, const RecommendGetFollowersRequest& request,
                                  Payload& payload) {
    WorkOutFollowers(member);
    auto& reply = *payload.mutable_recommendgetfollowers();
    for (const std::string& shortId :
         TakePage(FindFollowers(member), request.page(), reply, FOLLOWERS_A_PAGE)) {
        const auto profile = m_common.people.Find(shortId);
        if (!profile) continue;
        auto& follower = *reply.add_followers();
        follower = *profile;
        // A rival shows the level he has grown to as a follower, not the one in his profile.
        for (const auto& rival : member.invitation().followers())
            if (rival.short_id() == shortId && m_common.rivals.Find(shortId))
                follower.set_userlevel(GetLevel(rival, *m_common.rivals.Find(shortId), m_common.world.now()));
    }
    return Yes();
}

// Below level 33 not even a due time is set, so the wait for the first rival begins with the first
// call at or above it.
void Invitations::WorkOutFollowers(Member& member) {
    if (member.record().userlevel() < SHARE_FROM_LEVEL) return;
    FindNewFollowers(*member.mutable_invitation());
    for (auto& follower : *member.mutable_invitation()->mutable_followers()) RewardGrowth(member, follower);
}

void Invitations::FindNewFollowers(marchlit::server::Invitation& invitation) const {
    const Time now = m_common.world.now();
    // Zero means that no due time has been set. The first rival comes after half the interval: a
    // start on day 0 gives day 3, then days 9 and 15.
    if (invitation.next_follower() == 0) invitation.set_next_follower(ToNumber(now + FOLLOWED_EVERY / 2));
    // Catches up on due times that have passed. Called again only on day 10, it adds a rival for
    // day 3 and one for day 9, and leaves day 15 as the next.
    while (ToTime(invitation.next_follower()) <= now && invitation.followers_size() < MOST_RIVALS) {
        std::vector<const Rival*> strangers;  // of the age in which one enters codes
        for (const Rival& rival : m_common.rivals.ByPower())
            if (rival.level < BIND_BELOW_LEVEL && !Follows(invitation, rival.ShortId()))
                strangers.push_back(&rival);
        if (strangers.empty()) return;
        const int chosen = Fate{invitation.next_follower()}.Below(int(strangers.size()));
        auto& follower = *invitation.add_followers();
        follower.set_short_id(strangers[size_t(chosen)]->ShortId());
        // Counts from the due time, not from now: the rival of day 3 has already had 7 days on day
        // 10 and stands at 4 + 2 * 7 = 18, unless his own level is lower.
        follower.set_since(invitation.next_follower());
        invitation.set_next_follower(ToNumber(ToTime(invitation.next_follower()) + FOLLOWED_EVERY));
    }
}

void Invitations::RewardGrowth(Member& member, marchlit::server::Follower& follower) const {
    const Rival* rival = m_common.rivals.Find(follower.short_id());
    if (!rival) return;
    const int level = GetLevel(follower, *rival, m_common.world.now());
    for (const auto& entry : m_common.content.Get<PBCDkeyAwardConfigDatabase>().configs_map()) {
        const PBCDkeyAwardConfig& award = entry.value();
        const auto& claimed = follower.claimed();
        // An award with another kind of condition counts as reached at once, so it is paid on the
        // first pass.
        const bool isReached =
            award.cdkeyawardconditiontype() != NEEDS_LEVEL || level >= award.cdkeyawardconditionparameter();
        if (!isReached || std::find(claimed.begin(), claimed.end(), entry.key()) != claimed.end()) continue;
        follower.add_claimed(entry.key());
        ThankOwner(member, rival->record->username(), award);
    }
}

// Serves members from Claim and rivals from RewardGrowth, and reads the owner's half of the award.
// It doesn't look at the claimed lists; callers must do that first.
void Invitations::ThankOwner(Member& owner, const std::string& follower,
                             const PBCDkeyAwardConfig& award) const {
    m_common.mailbox.Post(
        owner, "follower_reward", {follower},
        ReadCurrencies(award.ownerawardtypes(), award.ownerawarditemids(), award.ownerawarditemnums()));
}

}  // namespace server
