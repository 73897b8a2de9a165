#pragma once
#include <cstdint>
#include <functional>

#include "battle/modes/battle_model.h"
#include "engine/base/trackable.h"

namespace game {

class Message;

// A battle of the tournament: the player's tournament team against the stored team of somebody else. Pets act
// on both sides. The server has to take the result before it counts; until then the player can send it again.
class PVPBattleModel : public BattleModel, public engine::Trackable {
  public:
    // One side as the tournament knows it.
    struct Player {
        Formation<std::shared_ptr<HeroModel>> heroFormation{6};
        Pets pets;  // in the order of their places
        Ids relationPets;
        int32_t showPetId = 0;
    };
    // Tells the server who has won. Its answer comes as Model_Tournament_SubmitResultSuccess or ...Failed.
    using Submit = std::function<void(bool isVictory)>;

    PVPBattleModel(Player user, Player enemy, Submit submit);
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
    PetAttriteModelManager PetsFor(const HeroModel& hero, int32_t position, const Player& own,
                                   const Player& other) const;
    void OnSubmitResultSuccess(Message& message);
    void OnSubmitResultFailed(Message& message);
    void SendResult(bool isVictory, int32_t scoreChange);

    const Player m_user;
    const Player m_enemy;
    const Submit m_submit;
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
