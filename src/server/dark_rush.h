#pragma once
#include "server/answers.h"
#include "server/common.h"

namespace marchlit::protobuf {
class EventDarkRushStartRequest;
}

namespace server {

// Says which stage of the dark rush is open: one a day, by universal time. The fights are the game's own
// matter.
class DarkRush {
  public:
    DarkRush(Answers& answers, const Common& common);

  private:
    Outcome GetSchedule(const Caller& caller, Payload& payload);
    Outcome Start(Member& member, const marchlit::protobuf::EventDarkRushStartRequest& request,
                  Payload& payload);
    int FindOpenStage(int weekday) const;

    const Common& m_common;
};

}  // namespace server
