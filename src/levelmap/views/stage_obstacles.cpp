#include "levelmap/views/stage_obstacles.h"

#include "app/identifies.h"
#include "app/texts.h"
#include "home/door.h"
#include "levelmap/stage_battles.h"
#include "levelmap/views/stamina_alert.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {

void ShowWayPast(StageObstacle obstacle) {
    const auto tell = [](const char* key) { TinyTipsPage::ShowTips(GetText(key)); };
    switch (obstacle) {
        case StageObstacle::None:
            return;
        case StageObstacle::NoStamina:
            return StaminaAlert::OpenAlert();
        case StageObstacle::NoHero:
            Door::Enter(Place::Team);
            return tell("stage.prepare.noHero");
        case StageObstacle::NoSecondTeam: {
            ItemMap secondTeam;
            secondTeam.Set(Identifies::TEAM_GROUP_SELECT, 1);
            Door::Enter(Place::Team, secondTeam);
            return tell("stage.prepare.noSecondTeam");
        }
        case StageObstacle::NoBattleLeft:
            return tell("stage.prepare.noBattleLeft");
        case StageObstacle::SweepsLocked:
            return tell("stage.prepare.sweepLocked");
        case StageObstacle::DifficultyLocked:
        case StageObstacle::StageLocked:
        case StageObstacle::NotPassed:
            return tell("stage.prepare.locked");
    }
}

}  // namespace game
