#pragma once
#include "server/answers.h"

namespace marchlit::protobuf {
class MemberLoginResponseData;
class MemberRestoreRequest;
class MemberUpdateRequest;
}  // namespace marchlit::protobuf

namespace server {

struct World;

// Keeps each member's last save, and knows which one each of his devices stored or received last. So nobody
// who plays on two devices overwrites the newer save with an older one.
class Backups {
  public:
    Backups(Answers& answers, Members& members, const World& world);

    // Puts the save into a login's answer if the device asks for it or has missed it. There it takes the
    // place of what is on the device, so nobody gets it otherwise.
    void CompleteLogin(Member& member, const std::string& deviceId, bool isWanted,
                       marchlit::protobuf::MemberLoginResponseData& login) const;

    // Tells that a device has stored its game here, or has begun to go on from the save that lies here.
    struct Listener {
        std::function<void(Member&, const std::string&deviceId)> onStored, onTaken;
    };
    void SetListener(Listener listener) { m_listener = std::move(listener); }
    // A device logs in again with the key of a save.
    void NoteLoginWithKey(Member& member, const std::string& deviceId) const;

  private:
    Outcome Store(const Caller& caller, const marchlit::protobuf::MemberUpdateRequest& request,
                  Payload& payload);
    Outcome Restore(const Caller& caller, const marchlit::protobuf::MemberRestoreRequest& request,
                    Payload& payload);

    Members& m_members;
    const World& m_world;
    Listener m_listener;
};

}  // namespace server
