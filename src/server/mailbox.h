#pragma once
#include <string>
#include <vector>

#include "server/answers.h"
#include "server/rewards.h"
#include "server/world.h"

namespace Torvane::Game {
class PBServerMailModel;
}
namespace marchlit::protobuf {
class MailCollectRequest;
class MailDeleteRequest;
class MailGetRequest;
}  // namespace marchlit::protobuf

namespace server {

class Backups;
class Content;
class Login;

// Keeps each member's letters for 14 days. Every feature that has something to give or to tell posts it here.
class Mailbox {
  public:
    Mailbox(Answers& answers, Login& login, Backups& backups, const Content& content, const Words& words,
            const World& world);

    // Posts the letter that the table of letters has under this name, with what the table gives and `rewards`
    // on top of it. `values` fill its texts: it is written whenever the member reads it, in his language of
    // that day.
    void Post(Member& member, const std::string& name, const std::vector<std::string>& values,
              const std::vector<Reward>& rewards);
    // One that only tells something. Guilds have kinds of their own, and an invitation says where it leads.
    void Post(Member& member, const std::string& name, const std::vector<std::string>& values,
              const std::string& kind = "", const std::string& guildId = "");

    // Adds somebody who posts whatever is due, before a member looks into his mailbox.
    using Sender = std::function<void(Member&)>;
    void AddSender(Sender sender) { m_senders.push_back(std::move(sender)); }

  private:
    using Letter = Torvane::Game::PBServerMailModel;

    void PostWhatIsDue(Member& member);
    Letter& Add(Member& member, const std::string& name, const std::vector<std::string>& values);
    Letter Write(const Member& member, const Letter& letter) const;
    Outcome Get(const Caller& caller, const marchlit::protobuf::MailGetRequest& request, Payload& payload);
    Outcome Collect(const Caller& caller, const marchlit::protobuf::MailCollectRequest& request,
                    Payload& payload);
    Outcome Delete(const Caller& caller, const marchlit::protobuf::MailDeleteRequest& request,
                   Payload& payload);

    const Content& m_content;
    const Words& m_words;
    const World& m_world;
    std::vector<Sender> m_senders;
};

}  // namespace server
