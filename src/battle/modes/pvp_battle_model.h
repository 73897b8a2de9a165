#pragma once
#include <cstdint>

#include "battle/modes/battle_model.h"
#include "engine/base/trackable.h"
#include "tournament/tournament_player_model.h"

namespace game {

class Message;

// A battle of the tournament: the player's tournament team against the stored team of somebody else. Pets act
// on both sides. The server has to take the result before it counts; until then the player can send it again.
class PVPBattleModel : public BattleModel, public engine::Trackable {
  public:
    static constexpr int32_t STAGE = 10;  // stands for every battle of the tournament

    PVPBattleModel(TournamentPlayerModel user, TournamentPlayerModel enemy);
    ~PVPBattleModel() override;

    // The player's heroes are those of his present team.
    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
    void UserFormationAllDieHandle() override { Finish(false); }
    void EnemyFormationAllDieHandle() override { Finish(true); }

    // The server's answer didn't come: asks the player to send the result again.
    void ShowReconnectAlert(bool isVictory);

  private:
    void Finish(bool isVictory);
    void Submit(bool isVictory) const;
    static PetAttriteModelManager PetsFor(const HeroModel& hero, int32_t position, const PublicTeam& own,
                                          const PublicTeam& other);
    void OnSubmitResultSuccess(Message& message);
    void OnSubmitResultFailed(Message& message);
    void SendResult(bool isVictory, int32_t scoreChange);

    const TournamentPlayerModel m_user;
    const TournamentPlayerModel m_enemy;
    bool m_isSettled = false;  // the result pays once, however often it is answered
};

// The result of a tournament battle has to be sent again.
struct ReconnectCommand : IBaseCommand {
    explicit ReconnectCommand(bool isVictory)
        : IBaseCommand(CommandID::ReconnectResult, nullptr, true), isVictory(isVictory) {}

    const bool isVictory;

    void ShowReconnectAlert() const;
};

}  // namespace game
