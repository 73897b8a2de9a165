#pragma once
#include <cstdint>

namespace Torvane::Game {
class PBBuffConfig;
}

namespace game {

class BaseActorModel;

// The moments at which the rounds of a buff are counted.
enum class SkillLayer : int32_t {
    Start = 0,    // of a round
    Dispose = 1,  // the holder's turn
    ReceiveDamage = 2,
    // The holder's turn, or a blow aimed at him, whatever comes first in a round.
    DisposeAndReceiveDamage = 3,
    Dead = 4,
    End = 5,  // of a round
};

// A buff that an actor holds. Most buffs wait for their first count before they act, and end when more rounds
// have been counted than they last.
class BuffModel {
  public:
    BuffModel(const Torvane::Game::PBBuffConfig& config, BaseActorModel& source);
    BuffModel(const BuffModel&) = delete;
    virtual ~BuffModel() = default;

    bool isValid = false;  // it acts
    const SkillLayer layer;
    BaseActorModel* sourceActor;  // who gave it
    const Torvane::Game::PBBuffConfig* const buffConfig;
    bool isEnable = true;         // it will still act after its next count, so it is shown
    int32_t currentDuration = 0;  // rounds counted
    int32_t settleCircle = -1;    // the round of the last count; -1 before the first
    int32_t parameter = 0;        // uses of a buff that can be used up

    // Columns that are read all the time.
    const int32_t secondType;
    const int32_t attribute;
    const double attributeValue;

    // The same buff came again: it begins anew, with its own row.
    virtual void ReuseExitBuff(BaseActorModel& source);
    // Counts the round, once, if this is the buff's moment.
    void EstimateData(SkillLayer moment, int32_t currentCircle);
    void RefreshEnableState();
    // It has ended. A buff that waits for its first count has not.
    bool IsInvalid() const { return !isValid && settleCircle >= 0; }
};

// A shield of so many points, which come from an attribute of its giver.
class ShieldBuffModel : public BuffModel {
  public:
    ShieldBuffModel(const Torvane::Game::PBBuffConfig& config, BaseActorModel& source);

    double shieldPoint = 0;

    void ReuseExitBuff(BaseActorModel& source) override;

    static constexpr double HELD = -1;
    // What gets through, or HELD.
    double ReceiveDamage(double damage);

  private:
    void Fill();
};

}  // namespace game
