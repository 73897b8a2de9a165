#include "home/door.h"

#include <map>

#include "app/localization_service.h"
#include "player/dialogs.h"

namespace game {
namespace {

std::map<Place, Door::Enterer>& GetAll() {
    static std::map<Place, Door::Enterer> s_all;
    return s_all;
}

}  // namespace

Door::Door(Place place, std::function<void()> enter)
    : Door(place, [enter = std::move(enter)](const ItemMap&) { enter(); }) {}
Door::Door(Place place, Enterer enter) { GetAll()[place] = std::move(enter); }

bool Door::Enter(Place place, const ItemMap& params) {
    const auto door = GetAll().find(place);
    if (door == GetAll().end()) {
        Dialogs::Current().ShowTips(LocalizationService::Instance().Get("tips.comimgsoon"));
        return false;
    }
    door->second(params);
    return true;
}

}  // namespace game
