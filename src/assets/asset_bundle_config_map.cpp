/*
 * Works out a page template's bundle from its path alone, without touching the disk. The path
 * loses its fixed beginning and its ending, and what is left is looked up in a fixed list; the
 * first folder of a listed name then gives the bundle's name. Whatever fails one of these steps
 * falls back to the start-up bundle, so there is no error result.
 */
#include "assets/asset_bundle_config_map.h"

#include <unordered_set>

namespace game {
namespace {

// Entries in LISTED are written without this ending, so a new one must leave it out too. A path
// with another ending never reaches the lookup.
constexpr std::string_view EXTENSION = ".prefab";

// Templates by folder and name; the folder is the bundle's name.
const std::unordered_set<std::string_view> LISTED = {
    "ab_loading/Loading/LoadingPage",
    "ab_battle/BattleRulePage",
    "ab_battle/DarkRushVictoryPage",
    "ab_battle/Loading/BattleFieldLoadingPage",
    "ab_battle/PVEBattleLevelPage",
    "ab_battle/PVEBattlePage",
    "ab_battle/PVEBattlePreparePage",
    "ab_battle/PVEBattleTeamPage",
    "ab_battle/PVEDefeatPage",
    "ab_battle/PVEHeroSelectPage",
    "ab_battle/PVERoundBattlePage",
    "ab_battle/PVERuleIntroducePage",
    "ab_battle/PVEVictoryPage",
    "ab_battle/PVPBattlePage",
    "ab_battle/PVPResultPage",
    "ab_battle/PVPRoundBattlePage",
    "ab_battle/sweep/SweepPage",
    "ab_ui/Adventure/AdventurePage",
    "ab_ui/Adventure/EventPage",
    "ab_ui/Adventure/ExploreHeroEditPage",
    "ab_ui/Adventure/ExploreHeroSelectPage",
    "ab_ui/Adventure/ExploreQuestPage",
    "ab_ui/Adventure/ExploreTaskDetailPage",
    "ab_ui/Adventure/ExploreTeamPage",
    "ab_ui/Att/AttAlertPage",
    "ab_ui/Book/BookOverviewPage",
    "ab_ui/Book/BookPage",
    "ab_ui/Book/HeroBookDetailPage",
    "ab_ui/Book/PetBookDetailPage",
    "ab_ui/CreditsPage",
    "ab_ui/DailyHealth/DailyHealthPage",
    "ab_ui/DarkRush/DarkRushHeroSelectPage",
    "ab_ui/DarkRush/DarkRushPage",
    "ab_ui/DarkRush/DarkRushTeamPage",
    "ab_ui/DebugConsole/DebugConsolePage",
    "ab_ui/FeedbackPage",
    "ab_ui/Fitness/FitnessReport",
    "ab_ui/FruitMachine/FruitMachinePage",
    "ab_ui/Gear/GearPage",
    "ab_ui/Gear/GearSettingPage",
    "ab_ui/Guild/GuildOverviewPage",
    "ab_ui/Guild/GuildPage",
    "ab_ui/Health/HealthMapPage",
    "ab_ui/Health/HealthMapUIPage",
    "ab_ui/Heros/HeroDetailPage",
    "ab_ui/Heros/HeroDetialsPage",
    "ab_ui/Heros/HeroGearChoicePage",
    "ab_ui/Heros/HeroPage",
    "ab_ui/Heros/StarupPage",
    "ab_ui/Hint/HintPage",
    "ab_ui/Lottery/GachaPage",
    "ab_ui/Lottery/GachaRewardPage",
    "ab_ui/Lottery/GachaShopPage",
    "ab_ui/Lottery/GachaShopPurchasePage",
    "ab_ui/Lottery/LotteryPage",
    "ab_ui/Market/MarketPage",
    "ab_ui/Newbee/NewbeeRewardPage",
    "ab_ui/Pass/PassBuyLevelPage",
    "ab_ui/Pass/PassPage",
    "ab_ui/Pet/PetDetailPage",
    "ab_ui/Pet/PetDetailPageIfFrag",
    "ab_ui/Pet/PetGetNewPage",
    "ab_ui/Pet/PetSelection",
    "ab_ui/Pet/PetStarupPage",
    "ab_ui/Popup/LevelUpPopupPage",
    "ab_ui/Popup/TournamentPopupPage",
    "ab_ui/Quest/QuestDetailPage",
    "ab_ui/Rune/RuneChoicePage",
    "ab_ui/Rune/RuneMiningPage",
    "ab_ui/Rune/RuneMiningResultPage",
    "ab_ui/Rune/RuneTipsPage",
    "ab_ui/Store/SkinAwardPage",
    "ab_ui/Tournament/TournamentCollectRewardPage",
    "ab_ui/Tournament/TournamentPage",
    "ab_ui/Tutorial/BattleTutorialPage",
    "ab_ui/Tutorial/TutorialPage",
    "ab_ui/WebView/WebViewPage",
};

}  // namespace

std::string AssetBundleConfigMap::GetAssetBundleNameOfAsset(std::string_view assetPath) {
    if (!assetPath.starts_with(ASSET_ROOT) || !assetPath.ends_with(EXTENSION)) return AB_STARTUP;
    // The subtraction can't wrap around: the root ends in a slash, which the ending doesn't
    // contain, so the two can't overlap in a path that passed both checks.
    const std::string_view name =
        assetPath.substr(ASSET_ROOT.size(), assetPath.size() - ASSET_ROOT.size() - EXTENSION.size());
    // A template that isn't entered in LISTED is looked for in the start-up bundle, so the list
    // has to follow the packing.
    if (!LISTED.contains(name)) return AB_STARTUP;
    // Each listed name has a slash, so the search finds one. In "ab_battle/sweep/SweepPage" it
    // lies at position 9, and the result is "ab_battle.ab".
    return std::string(name.substr(0, name.find('/'))) + ".ab";
}

}  // namespace game
