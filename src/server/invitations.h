#pragma once
#include <string>

#include "server/answers.h"
#include "server/common.h"

namespace marchlit::protobuf {
class RecommendBindCodeRequest;
class RecommendClaimRewardRequest;
class RecommendEnterRequest;
class RecommendGetFollowersRequest;
}  // namespace marchlit::protobuf
namespace marchlit::server {
class Follower;
class Invitation;
}  // namespace marchlit::server
namespace Torvane::Game {
class PBCDkeyAwardConfig;
}

namespace server {

// Every player has a code that a friend can enter. The friend then follows him, and each step of the friend's
// way brings both a letter with a reward.
class Invitations {
  public:
    Invitations(Answers& answers, const Common& common);

    static std::string GetCode(const std::string& shortId);

  private:
    Outcome Enter(Member& member, const marchlit::protobuf::RecommendEnterRequest& request, Payload& payload);
    Outcome Bind(Member& member, const marchlit::protobuf::RecommendBindCodeRequest& request,
                 Payload& payload);
    Outcome Claim(Member& member, const marchlit::protobuf::RecommendClaimRewardRequest& request,
                  Payload& payload);
    Outcome GetFollowers(Member& member, const marchlit::protobuf::RecommendGetFollowersRequest& request,
                         Payload& payload);

    std::string FindByCode(const std::string& code) const;
    std::vector<std::string> FindFollowers(const Member& member) const;
    // Rivals enter the member's code now and then, and grow. Each step brings him its letter.
    void WorkOutFollowers(Member& member);
    void FindNewFollowers(marchlit::server::Invitation& invitation) const;
    void RewardGrowth(Member& member, marchlit::server::Follower& follower) const;
    void ThankOwner(Member& owner, const std::string& follower,
                    const Torvane::Game::PBCDkeyAwardConfig& award) const;

    const Common& m_common;
};

}  // namespace server
