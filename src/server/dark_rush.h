#pragma once
#include "server/answers.h"

namespace marchlit::protobuf {
class EventDarkRushStartRequest;
}

namespace server {

class Content;
struct World;

// Says which stage of the dark rush is open: one a day, by universal time. The fights are the game's own
// matter.
class DarkRush {
  public:
    DarkRush(Answers& answers, const Content& content, const World& world);

  private:
    Outcome GetSchedule(const Caller& caller, Payload& payload);
    Outcome Start(Member& member, const marchlit::protobuf::EventDarkRushStartRequest& request,
                  Payload& payload);
    int FindOpenStage(int weekday) const;

    const Content& m_content;
    const World& m_world;
};

}  // namespace server
