#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/battle_type.h"
#include "battle/engine/battle_field.h"
#include "player/formation.h"
#include "player/speed_flag.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

struct HeroModel;
struct PetAttriteModelManager;
struct PetModel;

// One battle as the player sees it: a field of fighters, and what its mode makes of it: who enters, what
// follows when a side has fallen, and what a victory brings. Rolls its own dice.
class BattleModel : public BattleField {
  public:
    using StageConfig = Torvane::Game::PBStageConfig;

    BattleModel(BattleType type, std::shared_ptr<const StageConfig> stageConfig);
    ~BattleModel() override;

    // The battle on the screen, or the last that was there; nothing before the first.
    static const std::shared_ptr<BattleModel>& Current() { return s_current; }
    static void SetCurrent(std::shared_ptr<BattleModel> battle) { s_current = std::move(battle); }

    const BattleType type;
    bool isFinish = false;
    bool isFinishChapter = false;  // this victory was the first on a land's last stage
    int32_t userPetId = 0;         // the pet shown on either side, or 0
    int32_t enemyPetId = 0;
    std::string petFormationDesc;
    SpeedFlag speedValue = SpeedFlag::Origin;
    const std::shared_ptr<const StageConfig> stageConfig;  // some modes make up their own
    int32_t StageID() const;

    // The player's choice, which the next battle remembers.
    virtual void ChangeSpeedValue(SpeedFlag changeValue);

    // --- who enters
    virtual void InitUserFormationHandle() = 0;
    virtual void InitEnemyFormationHandle() = 0;

    // --- what follows when a side has fallen: the next wave or team, or the end
    virtual void UserFormationAllDieHandle() = 0;
    virtual void EnemyFormationAllDieHandle() = 0;
    // The player gives up. He has lost then, as if his side had fallen.
    virtual void ForceQuitBattleHandle() { UserFormationAllDieHandle(); }
    // The first round that doesn't begin any more, and what happens instead.
    virtual int32_t GetMaxCircle() const { return MAX_CIRCLE; }
    virtual void MaxCircleHandle() { ForceQuitBattleHandle(); }

    // The heroes who have come through, for the stars.
    virtual int32_t GetSurviveCount() { return int32_t(UserFormations().size()); }

  protected:
    using Pets = std::vector<std::shared_ptr<PetModel>>;
    using Ids = std::vector<int32_t>;

    // The table's row, which lives as long as the tables; an empty one for an unknown stage.
    static std::shared_ptr<const StageConfig> FindStageConfig(int32_t stageID);

    // Makes a side of the player's heroes on their places; empty places and heroes who have gone are left
    // out.
    void EnterTeam(
        const Formation<std::string>& team,
        const std::function<PetAttriteModelManager(const HeroModel& hero, int32_t position)>& petsFor);
    // Makes a side of the monsters of a package. The pets beside the player's team act on them.
    void EnterMonsters(int32_t monsterPackageID, const Pets& pets, const Ids& bandPets);
    void EnterMonster(int32_t monsterID, int32_t level, int32_t position, const Pets& pets,
                      const Ids& bandPets);
    // Shows a command at once.
    void Send(std::unique_ptr<const IBaseCommand> command);

  private:
    BattleModel(BattleType type, std::shared_ptr<const StageConfig> stageConfig,
                std::shared_ptr<engine::Dice> dice);

    static std::shared_ptr<BattleModel> s_current;

    std::shared_ptr<engine::Dice> m_dice;
};

}  // namespace game
