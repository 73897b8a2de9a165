#pragma once
#include <map>
#include <memory>
#include <string>

#include "battle/playback/package_player.h"
#include "ui/base_page.h"

namespace game {

class BattleSlotItemView;
class BaseActorModel;
class Message;
enum class ActorGroup : int32_t;
struct ActiveSkillSelectCommand;
struct BattleIntroduceCommand;
struct BattleFinishCommand;

// The field on which a battle is shown: the land, both sides, and what they do to each other. The battle
// itself is over long before anybody sees its end.
class PVEBattleLevelPage : public BasePage, private PackagePlayer::Stage {
  public:
    PVEBattleLevelPage() : m_player(*this) {}

    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "STAGE_RESOURCE_MAP"
    void OnActivate() override;
    void OnDeactivate() override;
    void UpdateMe() override;

  private:
    // PackagePlayer::Stage
    void Show(int32_t actorId, const IBaseCommand& command) override;
    void ShowOnField(const IBaseCommand& command) override;
    void Settle(int32_t actorId, const IBaseCommand& command) override;

    void AdjustToScreen();
    void EnterSide(const std::vector<BaseActorModel*>& actors, ActorGroup group);
    void ClearSide(ActorGroup group);
    BattleSlotItemView* FindActor(int32_t actorId) const;
    engine::Vec2 GetAttackPosition(int32_t actorId) const;
    void Introduce(const BattleIntroduceCommand& command);
    void ShowChoice(const ActiveSkillSelectCommand* choice);
    void OnTapped(int32_t actorId);
    void OnHit(const std::vector<int32_t>& targets);
    void ShowEffect(const std::string& name, int32_t actorId);

    engine::Routine Begin();
    engine::Routine NextBracket(ActorGroup group, std::vector<BaseActorModel*> actors);
    engine::Routine End(std::shared_ptr<const CommandPackage> package, const BattleFinishCommand& result);

    void OnPackage(Message& message);
    void OnFightComplete(Message& message);
    void OnApplicationPauseStatusChanged(Message& message);

    PackagePlayer m_player;
    std::shared_ptr<const CommandPackage> m_lastPackage;  // holds the result, or a choice: both come last
    const ActiveSkillSelectCommand* m_choice = nullptr;   // that the player has to make
    std::map<int32_t, engine::Ref<BattleSlotItemView>> m_actors;
};

}  // namespace game
