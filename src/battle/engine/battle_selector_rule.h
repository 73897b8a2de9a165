#pragma once
#include <cstdint>
#include <vector>

namespace engine {
class Dice;
}

namespace game {

class BaseActorModel;

// Whom a skill or a blow reaches: a rule, a count and the actors of a side become a list of ids. An id that
// comes twice is reached twice. Front and back row are the places 1 to 3 and 4 to 6; each place has a partner
// in the other row.
class BattleSelectorRule {
  public:
    enum : int32_t {
        SELECTOR_NONE = 0,  // who stands opposite
        SELECTOR_SELF = 1,
        SELECTOR_ALL = 2,
        SELECTOR_LOWEST_HP_PERCENT = 3,
        SELECTOR_FRONT_ALL_NO_REPEAT = 4,
        SELECTOR_BACK_ALL_NO_REPEAT = 5,
        SELECTOR_FRONT_ALL_REPEAT = 6,
        SELECTOR_BACK_ALL_REPEAT = 7,
        SELECTOR_ALL_NO_REPEAT = 8,
        SELECTOR_ALL_WITH_REPEAT = 9,
        SELECTOR_MY_AND_SAME_ROW = 10,
        SELECTOR_MY_AND_SAME_COLUMN = 11,
        SELECTOR_ENEMY_SAME_COLUMN = 12,
        SELECTOR_ALL_WITHOUT_MYSELF_NOT_REPEAT = 13,
    };

    using Actors = std::vector<BaseActorModel*>;
    using Ids = std::vector<int32_t>;

    explicit BattleSelectorRule(engine::Dice& dice) : m_dice(dice) {}

    // Skills that cast themselves, and the blows of monsters.
    Ids AUTO_PickTargetListByRule(int32_t rule, const Actors& targets, const BaseActorModel& source,
                                  int32_t count);
    // The same blows while somebody draws them to himself.
    Ids TAUNT_MonsterPickTargetListByRule(const BaseActorModel& taunter, int32_t rule, const Actors& targets,
                                          const BaseActorModel& source, int32_t count);
    // Whom the player may choose, and whom his choice reaches then.
    Ids NotAUTO_PickTargetListByRule(int32_t rule, const Actors& targets, const BaseActorModel& source);
    Ids NotAUTO_PickTargetListByRuleAfterSelect(int32_t rule, const BaseActorModel& source,
                                                const BaseActorModel& selected, const Ids& offered,
                                                const Actors& targets, int32_t count);
    // Who stands opposite, in the front row as long as there is one.
    Ids AUTO_PickDefaultAttack(const Actors& targets, const BaseActorModel& source);

  private:
    BaseActorModel* DefaultTarget(const Actors& targets, const BaseActorModel& source);

    engine::Dice& m_dice;
};

}  // namespace game
