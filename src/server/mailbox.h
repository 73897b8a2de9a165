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

    using Letter = Torvane::Game::PBServerMailModel;

    // Writes the letter that the table of letters has under this name in the member's language, with its
    // texts filled in. What the table gives with it comes on top of `rewards`.
    Letter Write(const Member& member, const std::string& name, const std::vector<std::string>& texts,
                 const std::vector<Reward>& rewards) const;
    // Posts a letter. It gets its id and its date here.
    void Post(Member& member, Letter letter);
    void Post(Member& member, const std::string& name, const std::vector<std::string>& texts);
    void Post(Member& member, const std::string& name, const std::vector<std::string>& texts,
              const std::vector<Reward>& rewards);

    // Adds somebody who posts whatever is due, before a member looks into his mailbox.
    using Sender = std::function<void(Member&)>;
    void AddSender(Sender sender) { m_senders.push_back(std::move(sender)); }

  private:
    void PostWhatIsDue(Member& member);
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
