#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* FruitMachine = PAGE_PATH("ab_ui/FruitMachine/FruitMachinePage");
inline constexpr const char* Lottery = PAGE_PATH("ab_ui/Lottery/LotteryPage");
inline constexpr const char* Gacha = PAGE_PATH("ab_ui/Lottery/GachaPage");
inline constexpr const char* Market = PAGE_PATH("ab_ui/Market/MarketPage");
inline constexpr const char* SkinAward = PAGE_PATH("ab_ui/Store/SkinAwardPage");
inline constexpr const char* GachaReward = PAGE_PATH("ab_ui/Lottery/GachaRewardPage");
inline constexpr const char* GachaShop = PAGE_PATH("ab_ui/Lottery/GachaShopPage");
inline constexpr const char* GachaShopPurchase = PAGE_PATH("ab_ui/Lottery/GachaShopPurchasePage");
inline constexpr const char* TournamentCollectReward =
    PAGE_PATH("ab_ui/Tournament/TournamentCollectRewardPage");

}  // namespace game::PagePaths
