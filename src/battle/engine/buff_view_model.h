#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Torvane::Game {
class PBBuffConfig;
}

namespace game {

class BaseActorModel;
class BuffModel;

// How a buff looked at one moment.
class BuffCellViewModel {
  public:
    enum : int32_t {
        PERFORMANCE_NONE = 0,
        PERFORMANCE_ICON = 1,
        PERFORMANCE_RETAINTION = 2,  // an effect that lasts
        PERFORMANCE_TRIGGER = 3,     // an effect that plays once
        PERFORMANCE_HALO = 4,
    };

    explicit BuffCellViewModel(const BuffModel& buff);

    const Torvane::Game::PBBuffConfig* buffConfig;
    bool isEnable;  // only these are shown

    bool Has(int32_t performance) const;
    // Names of sprites and of an effect; empty when the buff has none.
    std::string iconName() const;
    std::string animationtName() const;
    std::string haloName() const;
};

// The buffs of an actor at one moment, in their order.
class BuffViewModel {
  public:
    explicit BuffViewModel(const BaseActorModel& actor);

    std::vector<BuffCellViewModel> ViewModels;

    // The effects of enabled buffs, each once.
    std::vector<std::string> retaintionAnimationNameList() const;
    std::vector<std::string> triggerAnimationNameList() const;

  private:
    std::vector<std::string> AnimationsOf(int32_t performance) const;
};

}  // namespace game
