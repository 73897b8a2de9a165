#include "home/door.h"

#include <map>

#include "app/localization_service.h"
#include "player/dialogs.h"

namespace game {
namespace {

std::map<Place, std::function<void()>>& GetAll() {
    static std::map<Place, std::function<void()>> s_all;
    return s_all;
}

}  // namespace

Door::Door(Place place, std::function<void()> enter) { GetAll()[place] = std::move(enter); }

bool Door::Enter(Place place) {
    const auto door = GetAll().find(place);
    if (door == GetAll().end()) {
        Dialogs::Current().ShowTips(LocalizationService::Instance().Get("tips.comimgsoon"));
        return false;
    }
    door->second();
    return true;
}

}  // namespace game
