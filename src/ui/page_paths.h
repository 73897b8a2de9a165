#pragma once

namespace game {

// The asset paths of all pages and templates, in the one form in which they are compared.
struct PagePaths {
#define PAGE_PATH(path) "Assets/_MarchlitQuest/Res/AssetBundles_BuildIn/" path ".prefab"
    static constexpr const char* Loading = PAGE_PATH("ab_loading/Loading/LoadingPage");
    static constexpr const char* Alert = PAGE_PATH("ab_startup/Alert/AlertPage");
    static constexpr const char* TinyTips = PAGE_PATH("ab_startup/TinyTipsPage");
    static constexpr const char* ToolTips = PAGE_PATH("ab_startup/ToolTipsPage");
    static constexpr const char* CurrencyToolTips = PAGE_PATH("ab_startup/CurrencyToolTipsPage");
    static constexpr const char* WaitForResponse =
        PAGE_PATH("ab_startup/WaitForResponse/WaitForResponsePage");
    static constexpr const char* Tutorial = PAGE_PATH("ab_ui/Tutorial/TutorialPage");
    static constexpr const char* BattleFieldLoading = PAGE_PATH("ab_battle/Loading/BattleFieldLoadingPage");
    static constexpr const char* PVEBattleLevel = PAGE_PATH("ab_battle/PVEBattleLevelPage");
    static constexpr const char* CollectReward = PAGE_PATH("ab_startup/Home/CollectRewardPage");
    static constexpr const char* HomeMap = PAGE_PATH("ab_startup/Home/HomeMapPage");
    static constexpr const char* HomeUI = PAGE_PATH("ab_startup/Home/HomeUIPage");
    static constexpr const char* CommonUI = PAGE_PATH("ab_startup/Home/CommonUIPage");
    static constexpr const char* Gear = PAGE_PATH("ab_ui/Gear/GearPage");
    static constexpr const char* HeroDetials = PAGE_PATH("ab_ui/Heros/HeroDetialsPage");
    static constexpr const char* Feedback = PAGE_PATH("ab_ui/FeedbackPage");
    static constexpr const char* DebugConsole = PAGE_PATH("ab_ui/DebugConsole/DebugConsolePage");
    static constexpr const char* PieceGallery = PAGE_PATH("ab_startup/PieceGallery");
    static constexpr const char* IconGallery = PAGE_PATH("ab_startup/IconGallery");
    static constexpr const char* WidgetGallery = PAGE_PATH("ab_startup/WidgetGallery");
    static constexpr const char* ClickAnim = PAGE_PATH("ab_ui/effects/ClickAnim");
#undef PAGE_PATH
};

}  // namespace game
