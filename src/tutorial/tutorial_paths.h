#pragma once

namespace game {

// Where the tutorial's finger points, from the page down to the button. Whoever builds one of these pages
// keeps the names: tests/tutorial/tutorial_paths_test.cpp tells which one is missing.
struct TutorialPaths {
    static constexpr const char* HOME_MAP_HOME_PATH = "CommonUIPage/root/bottombar/button_2";
    static constexpr const char* HOME_MAP_ADVENTURE_PATH = "CommonUIPage/root/bottombar/button_3";
    static constexpr const char* HOME_UI_HERO_PATH = "CommonUIPage/root/bottombar/button_1";
    static constexpr const char* HOME_UI_QUEST_PATH = "CommonUIPage/root/bottombar/button_0";
    static constexpr const char* HOME_MAP_TOURNAMENT_PATH = "HomeMapPage/Nodes/bg_tower_home/pvp";
    static constexpr const char* HOME_MAP_HEALTH_PATH = "HomeMapPage/Nodes/bg_tower_home/olaf";
    static constexpr const char* HOME_MAP_MARKET_PATH = "HomeMapPage/Nodes/bg_tower_home/market";
    static constexpr const char* HOME_MAP_RUNE_MINING_PATH = "HomeMapPage/Nodes/bg_tower_home/rune";
    static constexpr const char* QUEST_DETAIL_FINISH_PATH =
        "QuestDetailPage/root/content/tabview/TabBarViewController/Contents/content_4/CollectionView/"
        "Viewport/Content/Cell_1/info/state/completeButton";
    static constexpr const char* QUEST_DETAIL_BACK_PATH = "QuestDetailPage/root/close";
    static constexpr const char* PVE_CHALLAGE_PATH =
        "PVEBattlePreparePage/root/content/middle_panel/bar/go_btn";
    static constexpr const char* PVE_LOOT_PATH =
        "PVEBattlePreparePage/root/content/middle_panel/bar/sweep_btn";
    static constexpr const char* PVE_TEAM_PATH =
        "PVEBattlePreparePage/root/content/middle_panel/bar/hero_formation_stance_btn";
    static constexpr const char* PVE_BACK_PATH = "PVEBattlePreparePage/root/content/close";
    static constexpr const char* PVE_VICTORY_PATH = "PVEVictoryPage/root/close";
    static constexpr const char* PVE_SWAP_ONCE_PATH = "SweepPage/root/content/middle_panel/bar/once_btn";
    static constexpr const char* PVE_LOOT_BACK_PATH = "SweepPage/root/content/close";
    static constexpr const char* PVP_CHALLAGE_PATH =
        "TournamentPage/root/content/pvp/stateInfo/attack/attackButton";
    static constexpr const char* PVP_GLORY_BUTTON_PATH =
        "TournamentPage/root/content/buttonInfo/gloryShopButton";
    static constexpr const char* PVP_NEW_STAGE_PATH = "TournamentPopupPage/root/buttonSure";
    static constexpr const char* PVP_VICTORY_PATH = "PVPResultPage/root/close";
    static constexpr const char* HERO_DETAIL_UPGRADE_LEVEL_PATH =
        "HeroDetailPage/root/content/tabview/TabBarViewController/Contents/content_1/heroInfo/"
        "upgradeButton";
    static constexpr const char* HERO_DETAIL_GEAR_SLOT_PATH =
        "HeroDetailPage/root/content/tabview/TabBarViewController/Contents/content_1/heroInfo/"
        "heroGear/gear_slot/gear_0";
    static constexpr const char* HERO_DETAIL_RIGHT_ARROW_PATH = "HeroDetailPage/root/content/rightButton";
    static constexpr const char* HERO_DETAIL_BACK_PATH = "HeroDetailPage/root/close";
    static constexpr const char* HERO_DETAIL_TAB_RUNE_BUTTON_PATH =
        "HeroDetailPage/root/content/tabview/TabBarViewController/TabBar/item_4";
    static constexpr const char* HERO_DETAIL_STAR_UPGRADE_TAB_PATH =
        "HeroDetailPage/root/content/tabview/TabBarViewController/TabBar/item_3";
    static constexpr const char* HERO_DETAIL_STAR_UPGRADE_BUTTON_PATH =
        "HeroDetailPage/root/content/tabview/TabBarViewController/Contents/content_3/heroStarup/"
        "upgrade/PriceContent";
    static constexpr const char* HERO_DETAIL_GEAR_DRESSUP_PATH =
        "HeroGearChoicePage/root/content/gear_info/content/buttonContent/dressupButton";
    static constexpr const char* HERO_DETAIL_GEAR_UPGRADE_PATH =
        "HeroGearChoicePage/root/content/gear_info/content/buttonContent/upgradeButton";
    static constexpr const char* HERO_DETAIL_GEAR_BACK_PATH = "HeroGearChoicePage/root/close";
    static constexpr const char* USER_UPGRADE_PATH = "LevelUpPopupPage/root/below/buttonSure";
    static constexpr const char* STEP_COLLECT_PATH =
        "AlertPage/root/frame/content/StepAlert(Clone)/Content/bar/OK";
    static constexpr const char* STEP_COLLECT_SURE_PATH =
        "StepTestPage/root/step_panels/step5/bar/NextButton";
    static constexpr const char* HEALTH_TALENT_PATH =
        "AlertPage/root/frame/content/HealthBasicSet(Clone)/content/TabBarViewController/TabBar/"
        "item_2";
    static constexpr const char* HEALTH_TALENT_ITEM_PATH =
        "AlertPage/root/frame/content/HealthBasicSet(Clone)/content/TabBarViewController/Contents/"
        "content_2/talent_content/CollectionView/Viewport/Content/Cell_2/content/icon_btn";
    static constexpr const char* HEALTH_TALENT_UPGRADE_PATH =
        "AlertPage/root/frame/content/HealthTalentUpgrade(Clone)/content/upgrade_button";
    static constexpr const char* RUNE_MINE_BUTTON_PATH =
        "RuneMiningPage/root/content/mines/item_0/mineButton";
    static constexpr const char* RUNE_MINE_RESULT_CLOSE_PATH = "RuneMiningResultPage/root/close";
    static constexpr const char* NEWBIRD_PATH = "HomeUIPage/root/topbar/newbee";
    static constexpr const char* NEWBIRD_RECEIVE_BUTTON_PATH =
        "NewbeeRewardPage/root/content/back/collectionButton";
    static constexpr const char* NEWBIRD_PAGE_CLOSE_PATH = "NewbeeRewardPage/root/close";
    static constexpr const char* PVE_TEAM_POS1_PATH =
        "PVEBattleTeamPage/root/content/TabBarViewController/Contents/content_1/top_panel/shadow/"
        "hero_formation_edit_view/icon_0";
    static constexpr const char* PVE_TEAM_POS2_PATH =
        "PVEBattleTeamPage/root/content/TabBarViewController/Contents/content_1/top_panel/shadow/"
        "hero_formation_edit_view/icon_1";
    static constexpr const char* PVE_TEAM_POS4_PATH =
        "PVEBattleTeamPage/root/content/TabBarViewController/Contents/content_1/top_panel/shadow/"
        "hero_formation_edit_view/icon_3";
    static constexpr const char* PVE_TEAM_POS5_PATH =
        "PVEBattleTeamPage/root/content/TabBarViewController/Contents/content_1/top_panel/shadow/"
        "hero_formation_edit_view/icon_4";
    static constexpr const char* PVE_TEAM_SAVE_PATH =
        "PVEBattleTeamPage/root/content/TabBarViewController/Contents/content_1/top_panel/shadow/"
        "save_btn";
    static constexpr const char* PVE_TEAM_CLOSE_PATH = "PVEBattleTeamPage/root/content/close";
    static constexpr const char* PVE_TEAM_SELECT_CONTENT_PATH =
        "PVEHeroSelectPage/root/content/right_panel/hero_CollectionView/Viewport/Content";
};

}  // namespace game
