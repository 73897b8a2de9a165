/*
 * Turns the buffs of an actor into what a display needs. Each cell copies the enabled flag when it
 * is made, so later changes to the buff do not reach it, but it still points to the shared row.
 * Names come from that row and are handed out only if its performance list has the matching entry.
 */
#include "battle/engine/buff_view_model.h"

#include <algorithm>

#include "battle/engine/base_actor_model.h"
#include "proto/battle_config.pb.h"

namespace game {

BuffCellViewModel::BuffCellViewModel(const BuffModel& buff)
    : buffConfig(buff.buffConfig), isEnable(buff.isEnable) {}

bool BuffCellViewModel::Has(int32_t performance) const {
    const auto& entries = buffConfig->buffperformancetype();
    return std::any_of(entries.begin(), entries.end(),
                       [&](const auto& entry) { return entry.value() == performance; });
}

std::string BuffCellViewModel::iconName() const {
    return Has(PERFORMANCE_ICON) ? buffConfig->bufficonname() : "";
}

std::string BuffCellViewModel::animationtName() const {
    // Lasting and one-time effects share this one name; the performance list tells which of them
    // it is.
    return Has(PERFORMANCE_RETAINTION) || Has(PERFORMANCE_TRIGGER) ? buffConfig->buffanimationname() : "";
}

std::string BuffCellViewModel::haloName() const {
    return Has(PERFORMANCE_HALO) ? buffConfig->buffauraname() : "";
}

BuffViewModel::BuffViewModel(const BaseActorModel& actor) {
    ViewModels.reserve(actor.GetBuffModels().size());
    for (const auto& buff : actor.GetBuffModels()) ViewModels.emplace_back(*buff);
}

std::vector<std::string> BuffViewModel::AnimationsOf(int32_t performance) const {
    std::vector<std::string> names;
    for (const BuffCellViewModel& cell : ViewModels) {
        // A buff that is no longer enabled gives no effect, even if it still acts.
        if (!cell.isEnable || !cell.Has(performance)) continue;
        const std::string& name = cell.buffConfig->buffanimationname();
        // Two buffs with the same effect give one name, at the place of the first.
        if (std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
    }
    return names;
}

std::vector<std::string> BuffViewModel::retaintionAnimationNameList() const {
    return AnimationsOf(BuffCellViewModel::PERFORMANCE_RETAINTION);
}

std::vector<std::string> BuffViewModel::triggerAnimationNameList() const {
    return AnimationsOf(BuffCellViewModel::PERFORMANCE_TRIGGER);
}

}  // namespace game
