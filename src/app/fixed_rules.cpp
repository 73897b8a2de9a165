/*
 * Holds the price and reward tables that the class only declares. Their keys are currencies or
 * counts, so the same number means different things from table to table.
 */
#include "app/fixed_rules.h"

#include "player/currency_type.h"

namespace game {

using Amounts = FixedRules::AmountsByCurrency;

const Amounts FixedRules::GUILD_CREATE_PRICE{{CurrencyType::ENERGY, 20000}, {CurrencyType::GEM, 2000}};
const Amounts FixedRules::GUILD_RENAME_PRICE{{CurrencyType::GEM, 5000}};
const Amounts FixedRules::GUILD_NORMAL_CHECKIN{{CurrencyType::STAMINA, 20}};
const Amounts FixedRules::GUILD_SENIOR_CHECKIN{{CurrencyType::STAMINA, 50}};
// The index is the number of tickets bought that day: the first needs 2000 steps, the tenth, at
// index 9, 20000.
const std::vector<CustomDouble> FixedRules::GUILD_TICKET_STEP_CONFIG{2000,  4000,  6000,  8000,  10000,
                                                                     12000, 14000, 16000, 18000, 20000};

const FixedRules::AmountsByCount FixedRules::PET_REFRESH_VARIATION_VALUE_DICTIONARY{
    {0, 50}, {1, 70}, {2, 90}, {3, 120}, {4, 180}, {5, 250}};
const Amounts FixedRules::MINE_BUYABLE_PLACE_PRICE{{CurrencyType::GEM, 200}};
// The first card is free, and the fourth, with three opened before, costs 200.
const FixedRules::AmountsByCount FixedRules::SHUFFLE_REWARD_PRICE{{0, 0}, {1, 50}, {2, 100}, {3, 200}};

// Currency 6 appears from level 5 and currency 11 from level 10.
const OrderedMap<int32_t, int32_t> FixedRules::CurrencyFunctionOpenMaps{
    {1, 1},  {2, 1},   {3, 1},   {4, 1},  {5, 1},  {6, 5},  {7, 5},  {8, 5},   {9, 1},
    {10, 1}, {11, 10}, {12, 10}, {13, 1}, {14, 1}, {15, 1}, {16, 5}, {17, 10}, {18, 10}};

}  // namespace game
