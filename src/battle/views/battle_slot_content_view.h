#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>

#include "battle/playback/package_player.h"
#include "battle/views/battle_slot_item_view.h"
#include "engine/scene/tween.h"

namespace game {

class Message;
enum class ActorGroup : int32_t;
enum class MessageType : int32_t;
struct BattleFinishCommand;

// Both sides of a battle on their places, and everything that they do to each other. The battle itself is
// ahead of what is seen; nobody here asks it how things stand.
class BattleSlotContentView : public BaseView,
                              private PackagePlayer::Stage,
                              private BattleSlotItemView::Field {
  public:
    BattleSlotContentView() : m_player(*this) {}

    // The battle that is about to begin. The enemies come when the curtain has opened.
    void ShowBattle();
    void OnActivate() override;
    void OnDeactivate() override;
    void UpdateMe() override;

  private:
    using Actors = std::vector<BaseActorModel*>;

    // PackagePlayer::Stage
    void Show(int32_t actorId, const IBaseCommand& command) override;
    void ShowOnField(const IBaseCommand& command) override;
    void Settle(int32_t actorId, const IBaseCommand& command) override;
    void OnPackageBegins() override;

    // BattleSlotItemView::Field
    engine::Vec2 GetAttackPosition(int32_t actorId) const override;
    BattleSlotItemView* FindActor(int32_t actorId) const override;
    void OnHit(const std::vector<int32_t>& targets) override;
    void OnFinished(int32_t actorId) override { m_player.OnFinished(actorId); }
    void OnTapped(int32_t actorId) override;
    void OnCritical() override;
    void OnLifted() override;
    float GetHaste() const override { return m_player.GetHaste(); }
    BattleEffectContentView* GetEffects() const override;
    ComponentPool* GetComponents() const override;

    void EnterSide(const Actors& actors, ActorGroup group);
    void ClearSide(ActorGroup group);
    void SpreadRows(const Actors& entering);
    engine::Vec2 GetPlace(const BaseActorModel& actor) const;
    void WalkIn(ActorGroup group);
    engine::Routine Begin();
    using Story = std::function<void(std::function<void()> next)>;
    engine::Routine Tell(Story story);
    engine::Routine NextBracket();
    engine::Routine End(std::shared_ptr<const BattleFinishCommand> result);

    void ShowWhomToChoose(const std::vector<int32_t>& offered);
    void TellOf(const IBaseCommand& command, MessageType type);
    void OnPackage(Message& message);

    PackagePlayer m_player;
    bool m_isNewStage = false;  // its story hasn't been told
    std::map<int32_t, engine::Ref<BattleSlotItemView>> m_actors;
    std::array<float, 3> m_rowHeights{};
    engine::TweenHandle m_shake;
};

}  // namespace game
