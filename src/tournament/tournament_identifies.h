#pragma once

namespace game {

// The items that messages and pages of the tournament carry.
struct TournamentIdentifies {
    static constexpr const char* SELF_ID = "Self";                         // the player
    static constexpr const char* ENEMY_ID = "Enemy";                       // his opponent
    static constexpr const char* RECORDS_ID = "Records";                   // TournamentRecordModels
    static constexpr const char* REWARDS_ID = "Rewards";                   // TournamentRewardModels
    static constexpr const char* PLAYERS_ID = "Players";                   // a page of a ranking
    static constexpr const char* FIGHT_RESULT = "Result";                  // whether he has won
    static constexpr const char* SEASON_INFO_ID = "SeasonInfo";            // a TournamentSeasonConfigModel
    static constexpr const char* BRACKET_SELECT_ID = "SelectedBracketID";  // the league that was asked for
    static constexpr const char* TOTAL_PAGE = "PageCount";                 // of that ranking
    static constexpr const char* TOTAL_DATA_COUNT = "tdc";                 // how many people it ranks
    static constexpr const char* FORMATION_ID = "Formation";               // ids of heroes
    static constexpr const char* PET_FORMATION_ID = "PetFormation";        // ids of pets
    static constexpr const char* CURRENCY_PRICE = "CurrencyPrice";         // what he paid, if anything
    static constexpr const char* SCORE_CHANGE = "ScoreChange";             // below 0 after a defeat
    static constexpr const char* IS_NEW_SEASON = "NewSeason";              // he has entered it just now
};

}  // namespace game
