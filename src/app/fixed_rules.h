#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace game {

// Prices, rewards and limits that are fixed in the program and not in a config table. They never change: copy
// one before adding to it. Amounts by currency make a CurrencyPriceModel.
class FixedRules {
  public:
    using AmountsByCurrency = OrderedMap<int32_t, CustomDouble>;
    using AmountsByCount = OrderedMap<int32_t, CustomDouble>;

    // --- guild
    static const AmountsByCurrency GUILD_CREATE_PRICE;
    static const AmountsByCurrency GUILD_RENAME_PRICE;
    static const AmountsByCurrency GUILD_NORMAL_CHECKIN;  // what a check-in brings
    static const AmountsByCurrency GUILD_SENIOR_CHECKIN;
    // The levels from which a guild may let players in without being asked.
    static constexpr std::array GUILD_LIMITED_APPLICATION_LEVEL = {15, 30, 50, 70, 90, 120};
    // The steps that the day's next ticket needs, by the tickets bought before it.
    static const std::vector<CustomDouble> GUILD_TICKET_STEP_CONFIG;

    // --- prices in gems
    static const AmountsByCount PET_REFRESH_VARIATION_VALUE_DICTIONARY;  // by open minus refreshable ones
    static const AmountsByCurrency MINE_BUYABLE_PLACE_PRICE;
    static const AmountsByCount SHUFFLE_REWARD_PRICE;  // by the cards opened before
    // By the challenges of a stage so far; there are no more challenges than prices.
    static constexpr std::array DARK_RUSH_SPEND_PAYED = {0, 240, 600, 1200};

    // --- dark rush: the records that open the second and the third team
    static constexpr std::array DARK_RUSH_OPEN_GROUP = {12, 25};

    // --- from which price in gems on the player is asked before he pays
    static constexpr int ASKS_FROM = 50;

    // --- what opens later: runes with a hero of so many stars, a stage's second team with this difficulty
    static constexpr int STARS_FOR_RUNES = 3;
    static constexpr int SECOND_TEAM_DIFFICULTY = 4;

    // --- the lands' stores: the first extension's price in gems, and how much more each further one costs
    static constexpr int LAND_STORE_PRICE = 100;
    static constexpr int LAND_STORE_EXTENSIONS = 10;

    // --- stamina
    static constexpr int STAMINA_BOUGHT = 30;        // for gems or for a video
    static constexpr int STAMINA_LIMIT_PRICE = 240;  // in gems, for a limit that is a step higher
    static constexpr int STAMINA_LIMIT_STEP = 5;
    static constexpr int STAMINA_HIGHEST_LIMIT = 180;

    // --- currency bar: the player's level from which a currency is shown. Those not listed always are.
    static const OrderedMap<int32_t, int32_t> CurrencyFunctionOpenMaps;

    // --- the tower at home: a day's steps lead to the next page at each limit. A page has 7 places for
    // milestones, each with the id of a PBConvertFieldConfig or 0 for none.
    static constexpr std::array TOWER_PAGE_LIMIT = {11000, 16000};
    static constexpr std::array<std::array<int32_t, 7>, 3> TOWER_CONVERT_STEPS_IDS = {
        {{1, 2, 3, 4, 5, 6, 7}, {0, 8, 0, 0, 0, 9, 0}, {0, 10, 0, 0, 0, 11, 0}}};
};

}  // namespace game
