#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "player/formation.h"
#include "storage/rows/adventure_rows.h"

namespace Torvane::Game {
class PBDarkRushModel;
}

namespace game {

// One of the teams that fight a stage of the dark rush one after the other.
struct DarkRushGroupFormationModel {
    int32_t groupOrder = 0;
    std::vector<DBDarkRushHeroFormationModel> formationModels;  // the stored row of each place

    // The heroes' ids.
    Formation<std::string> GetHeroFormation() const;
    // Each place keeps its row for good.
    void SetHeroFormation(int32_t stageID, const Formation<std::string>& team);
};

// What a player has done on one stage of the dark rush, and the teams that he sends there.
struct DarkRushModel : DBDarkRushModel {
    DateTime asyncTime;  // universal: when the dark buff was drawn and the tries began anew
    std::vector<DarkRushGroupFormationModel> groupList;  // by their order

    DarkRushModel(int32_t aStageID, const Formation<std::string>& firstTeam);
    // Places of other stages, and of teams that aren't open, are left out.
    DarkRushModel(const DBDarkRushModel& row, const std::vector<DBDarkRushHeroFormationModel>& places);
    explicit DarkRushModel(const Torvane::Game::PBDarkRushModel& record);
    DBDarkRushModel ToDBModel() const;
    Torvane::Game::PBDarkRushModel ConvertToProtoBuffer() const;

    DarkRushGroupFormationModel* GetDarkRushGroupByGroupOrder(int32_t groupOrder);
    bool IsUsedInFormation(const std::string& heroID) const;

    // 0 for a free one, -1 when there is none left today.
    int32_t GetPriceOfNextTry() const;
    // Keeps the best record, and opens the teams that come with it.
    void RefreshHistoryRecord(int32_t newRecord);
    void BeginDay(int32_t aBuffID);
};

}  // namespace game
