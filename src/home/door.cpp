#include "home/door.h"

#include <map>

#include "analytics/analytics_manager.h"
#include "player/dialogs.h"

namespace game {
namespace {

std::map<Place, Door::Enterer>& GetAll() {
    static std::map<Place, Door::Enterer> s_all;
    return s_all;
}

// What the makers hear when the place is the first that a player goes to by himself.
void TellFirstVisit(Place place) {
    static constexpr std::pair<Place, AnalyticsFlags> EVENTS[] = {
        {Place::Heroes, AnalyticsFlags::FTUE_1st_hero_clicked},
        {Place::Quests, AnalyticsFlags::FTUE_1st_quest_clicked},
        {Place::InviteCode, AnalyticsFlags::FTUE_1st_apprentice_clicked},
        {Place::Mail, AnalyticsFlags::FTUE_1st_mail_clicked},
        {Place::Settings, AnalyticsFlags::FTUE_1st_settings_clicked},
        {Place::HowToPlay, AnalyticsFlags::FTUE_1st_faq_clicked},
        {Place::NewcomerGifts, AnalyticsFlags::FTUE_1st_starter_clicked},
    };
    for (const auto& [visited, event] : EVENTS)
        if (visited == place) AnalyticsManager::LogFTUEOperationEvent(event);
}

}  // namespace

Door::Door(Place place, std::function<void()> enter)
    : Door(place, [enter = std::move(enter)](const ItemMap&) { enter(); }) {}
Door::Door(Place place, Enterer enter) { GetAll()[place] = std::move(enter); }

bool Door::Enter(Place place, const ItemMap& params) {
    const auto door = GetAll().find(place);
    if (door == GetAll().end()) {
        ShowTips("tips.comimgsoon");
        return false;
    }
    door->second(params);
    TellFirstVisit(place);
    return true;
}

}  // namespace game
