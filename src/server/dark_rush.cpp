#include "server/dark_rush.h"

#include "proto/darkrush_config.pb.h"
#include "proto/messages.pb.h"
#include "server/content.h"
#include "server/world.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using Torvane::Game::PBBlackStageConfigDatabase;

constexpr int DAYS = 7;

int GetWeekday(Time time) { return int(std::chrono::weekday(floor<std::chrono::days>(time)).c_encoding()); }

}  // namespace

DarkRush::DarkRush(Answers& answers, const Common& common) : m_common(common) {
    answers.Add("event/get", this, &DarkRush::GetSchedule);
    answers.Add("event/darkrush/start", this, &DarkRush::Start);
}

// The stages take turns, beginning on Sunday.
int DarkRush::FindOpenStage(int weekday) const {
    const auto& stages = m_common.content.Get<PBBlackStageConfigDatabase>().configs_map();
    return stages.empty() ? 0 : stages[weekday % stages.size()].key();
}

Outcome DarkRush::GetSchedule(const Caller&, Payload& payload) {
    auto& schedule = *payload.mutable_eventget()->mutable_darkrush();
    for (const auto& stage : m_common.content.Get<PBBlackStageConfigDatabase>().configs_map()) {
        auto& config = *schedule.add_config();
        config.set_eventid(stage.key());
        for (int day = 0; day < DAYS; ++day)
            if (FindOpenStage(day) == stage.key()) config.add_openday(day);
    }
    const Time now = m_common.world.now();
    schedule.mutable_current()->set_eventid(FindOpenStage(GetWeekday(now)));
    schedule.mutable_current()->set_date(ToText(StartOfDay(now)));
    schedule.set_refreshtime("00:00");
    return Yes();
}

Outcome DarkRush::Start(Member&, const EventDarkRushStartRequest& request, Payload&) {
    if (request.eventid() != FindOpenStage(GetWeekday(m_common.world.now()))) return No("stage");
    return Yes();
}

}  // namespace server
