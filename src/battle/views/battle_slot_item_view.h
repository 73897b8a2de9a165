#pragma once
#include <functional>
#include <vector>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace engine {
class Figure;
}

namespace Torvane::Game {
class PBActionConfig;
}

namespace game {

class BaseActorModel;
class BattleActorInfoItemView;
struct ActiveSkillCommand;
struct AttackCommand;
struct IBaseCommand;
struct MoveCommand;

// A fighter on the field: his figure, which plays one command after the other, and the bar below it. Places,
// and who reacts to his blows, are told by the field.
class BattleSlotItemView : public BaseView {
  public:
    struct Field {
        std::function<engine::Vec2(int32_t actorId)> getAttackPosition;  // where one stands to strike him
        std::function<void(const std::vector<int32_t>& targets)> onHit;  // the blow lands
        std::function<void(int32_t actorId)> onFinished;
        std::function<void(const std::string& effect, int32_t actorId)> showEffect;
        std::function<void(int32_t actorId)> onTapped;
    };

    void Init(const BaseActorModel& actor, engine::Vec2 place, Field field);
    void Display(const IBaseCommand& command);
    // What the command has changed, without showing how.
    void Settle(const IBaseCommand& command);
    void PlayWin();
    void WalkIn(engine::Vec2 from);
    // An arrow shows that the player may choose him.
    void SetChoosable(bool isChoosable);
    void OnPointerClick(engine::PointerEvent& event) override;

    const BaseActorModel* Actor() const { return m_actor; }
    engine::Vec2 Place() const { return m_place; }

  private:
    engine::Routine Play(const IBaseCommand& command);
    engine::Routine Strike(const Torvane::Game::PBActionConfig* action, std::vector<int32_t> targets);
    engine::Routine Cast(const ActiveSkillCommand& command);
    engine::Routine MoveTo(engine::Vec2 goal, float seconds, int addedOrder);
    engine::Routine PlayOnce(std::string animation);
    engine::Routine Die();

    void MakeFigure();
    engine::Figure* GetFigure() const;
    BattleActorInfoItemView* GetInfo() const;
    const Torvane::Game::PBActionConfig* GetAction() const;
    void Idle();

    const BaseActorModel* m_actor = nullptr;
    engine::Vec2 m_place;
    Field m_field;
    engine::Ref<engine::Node> m_figure;
    int m_sortingOrder = 0;
    engine::RoutineHandle m_play;
};

}  // namespace game
