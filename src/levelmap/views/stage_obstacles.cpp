#include "levelmap/views/stage_obstacles.h"

#include "app/identifies.h"
#include "home/door.h"
#include "levelmap/stage_battles.h"
#include "levelmap/views/stamina_alert.h"
#include "player/dialogs.h"

namespace game {

void ShowWayPast(StageObstacle obstacle) {
    switch (obstacle) {
        case StageObstacle::None:
            return;
        case StageObstacle::NoStamina:
            return StaminaAlert::OpenAlert();
        case StageObstacle::NoHero:
            Door::Enter(Place::Team);
            return ShowTips("stage.prepare.noHero");
        case StageObstacle::NoSecondTeam: {
            ItemMap secondTeam;
            secondTeam.Set(Identifies::TEAM_GROUP_SELECT, 1);
            Door::Enter(Place::Team, secondTeam);
            return ShowTips("stage.prepare.noSecondTeam");
        }
        case StageObstacle::NoBattleLeft:
            return ShowTips("stage.prepare.noBattleLeft");
        case StageObstacle::SweepsLocked:
            return ShowTips("stage.prepare.sweepLocked");
        case StageObstacle::DifficultyLocked:
        case StageObstacle::StageLocked:
        case StageObstacle::NotPassed:
            return ShowTips("stage.prepare.locked");
    }
}

}  // namespace game
