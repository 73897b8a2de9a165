#pragma once
#include <map>
#include <string>

#include "battle/battle_entry.h"
#include "battles/tables.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/wallet.h"
#include "tests/battle/silent_field.h"
#include "tests/player/player_fixture.h"

namespace game {

// A player with a team of three heroes who are far stronger than whom they meet. His tables are those that
// players get, but for the ones that a test replaces.
class BattleFixture : public PlayerFixture {
  protected:
    void BeginWith(std::map<std::string, std::string> tables) {
        tables.emplace("PBMonsterConfig",
                       "MonsterID,MonsterTypeID,MonsterTemplateAttributeIDs,MonsterHitTargetSelection,"
                       "ActionID,AttackRange\n"
                       "41,1,11101|11103|11104|11105|11107|11108|11210|11216|11220|152|162,0,4,1\n"
                       "5,1,13101|13103|13104|13105|13107|13108|13210|13216|13220|151|161,5,10,2\n");
        battles::UseTables("content/tables", std::move(tables));
        SignIn();
        auto& team = *model().heroFormation;
        team.ClearAll();
        for (const int32_t config : {13, 11, 16}) {
            HeroModel* hero = player<HeroController>().ObtainHeroModel(config);
            hero->Test_SetLevel(20);
            player<HeroController>().SaveHeroModel(*hero);
            team[team.Count()] = hero->id;
        }
        STORED_TEAMS.save(model());
        model().flagModel.isOpenAutoBattle = false;
    }

    BattleController& Controller() { return player<BattleEntry>().Controller(); }
    CustomDouble Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
};

}  // namespace game
