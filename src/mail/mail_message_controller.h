#pragma once
#include <memory>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace marchlit::protobuf {
class MailGetResponseData;
}

namespace game {

class ApiCall;
class Message;
struct MailModel;

// The player's letters. They come from the server, and each is written as it arrives: what has been asked for
// once doesn't come again.
class MailMessageController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Mail = std::shared_ptr<MailModel>;
    using Mails = std::vector<Mail>;

    // From now on every new day brings what has been posted meanwhile, and marks the mailbox.
    void Init();

    // What he can still collect or hasn't done with comes first, and the newest of each.
    Mails GetMails();
    Mail FindMail(const std::string& id);

    // Each tells what became of it by a message of its own: Mail_Request_Get_Success and so on.
    void RequestGetMails();
    // A toast says so when he can't take what the letter brings now: it isn't lost, and waits.
    void RequestCollectMail(const std::string& id);
    void RequestDeleteMail(const std::string& id);

    void SaveAll();

  private:
    enum class Mark { Never, WhenThereAreNew };

    void OnDayChanged(Message& message);
    void OnLanguageChanged(Message& message);
    Mails& GetStored();
    // Tells the player what stands in the way.
    bool CheckCollectEnable(const MailModel& mail) const;
    void Fetch(const ApiCall& call, Mark mark);
    void Merge(const marchlit::protobuf::MailGetResponseData& answer, Mark mark);
    void Collect(MailModel& mail);
    void Forget(const Mail& mail);

    bool m_isLoaded = false;
    bool m_areInOldLanguage = false;
    Mails m_mails;
};

}  // namespace game
