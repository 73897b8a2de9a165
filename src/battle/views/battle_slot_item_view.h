#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace engine {
class Figure;
class PlayedAnimation;
}  // namespace engine

namespace Torvane::Game {
class PBActionConfig;
}

namespace game {

class BaseActorModel;
class BattleActorInfoItemView;
class BattleEffectContentView;
class BuffViewModel;
class ComponentPool;
struct ActiveSkillCommand;
struct IBaseCommand;

// A fighter on the field: his figure, which plays one command after the other, and the bar below it.
class BattleSlotItemView : public BaseView {
  public:
    // Where he stands. It knows all others.
    class Field {
      public:
        virtual ~Field() = default;
        virtual engine::Vec2 GetAttackPosition(int32_t actorId) const = 0;  // where one stands to strike him
        virtual BattleSlotItemView* FindActor(int32_t actorId) const = 0;
        // A blow lands, and these react; everybody who still waits, if nobody is named.
        virtual void OnHit(const std::vector<int32_t>& targets) = 0;
        virtual void OnFinished(int32_t actorId) = 0;
        virtual void OnTapped(int32_t actorId) = 0;
        virtual void OnCritical() = 0;
        virtual void OnLifted() = 0;  // somebody has been lifted to the front, or is back
        // How much faster than usual everything has to go.
        virtual float GetHaste() const = 0;
        virtual BattleEffectContentView* GetEffects() const = 0;
        virtual ComponentPool* GetComponents() const = 0;
    };

    void Init(const BaseActorModel& actor, engine::Vec2 place, Field& field);
    void Display(const IBaseCommand& command);
    // What the command has changed, without showing how.
    void Settle(const IBaseCommand& command);
    // The same word comes once in each package.
    void OnPackageBegins();
    // Back among the others, wherever he was lifted for.
    void PutDown() { Lift(false, false); }
    void PlayWin();
    void WalkIn(engine::Vec2 from);
    void TakePlace(engine::Vec2 place);  // another one than before
    void OnPointerClick(engine::PointerEvent& event) override;

    const BaseActorModel* Actor() const { return m_actor; }
    engine::Vec2 Place() const { return m_place; }
    bool IsLifted() const { return m_isLifted; }
    bool HasDied() const { return m_hasDied; }

  private:
    engine::Routine Play(const IBaseCommand& command);
    engine::Routine Strike(const Torvane::Game::PBActionConfig* action, std::vector<int32_t> targets);
    void OnStrikeLands(const std::string& effect, const std::vector<int32_t>& targets);
    engine::Routine Cast(const ActiveSkillCommand& command);
    engine::Routine GoTo(int32_t actorId);  // to strike him
    engine::Routine MoveTo(engine::Vec2 goal, float seconds);
    engine::Routine Die();
    void TellWhoIsMeant(const IBaseCommand& command);

    void MakeFigure();
    engine::Figure* GetFigure() const;
    BattleActorInfoItemView* GetInfo() const;
    const Torvane::Game::PBActionConfig* GetAction() const;
    void Idle();
    engine::PlayedAnimation PlayAnimation(const std::string& name, bool isLooping = false);
    void Turn(bool isTurned);
    void StepForward(int order);
    void Lift(bool isLifted, bool hasArrow);
    void ShowBuffs(const BuffViewModel& buffs);
    void ShowEffect(const std::string& name, const std::string& animation, bool isMirrored = false);

    const BaseActorModel* m_actor = nullptr;
    Field* m_field = nullptr;
    engine::Vec2 m_place;
    engine::Ref<engine::Node> m_figure;
    std::map<std::string, engine::Ref<engine::Node>> m_lastingEffects;  // of buffs
    engine::RoutineHandle m_play;
    int m_sortingOrder = 0;
    int m_step = 0;           // added while he stands before others
    bool m_isTurned = false;  // to his own side
    bool m_isLifted = false;
    bool m_hasDied = false;
};

}  // namespace game
