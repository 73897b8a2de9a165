#pragma once
#include <cstdint>

namespace game {

// What a step of the tutorial is, as its table numbers it.
enum class GuideEventType : int32_t {
    ButtonClick = 1,
    StageButtonClick = 2,
    WaitDialogComplete = 3,
    ShieldInteractive = 4,  // waits until something has happened
    DontShieldInteractive = 5,
    PopupSpecifyPage = 6,  // the step test
    CloseSpecifyPage = 7,  // ends when somebody else ends it
    ClickHomePage = 8,
    ClickStepConfirm = 9,
};

// Whether the player has to press something.
constexpr bool IsPress(GuideEventType type) {
    return type == GuideEventType::ButtonClick || type == GuideEventType::StageButtonClick ||
           type == GuideEventType::ClickHomePage || type == GuideEventType::ClickStepConfirm;
}

// The stages, packages and steps on which the rules of the tutorial rest. A package belongs to the tour of
// its hundred; a step's id is that of its package, and two digits.
struct TutorialIdentifies {
    // --- the first battles
    static constexpr int32_t GUIDE_EVENT_OPEN_AUTO_BATTLE_ID = 10101;   // fights by itself
    static constexpr int32_t GUIDE_EVENT_CLOSE_AUTO_BATTLE_ID = 10102;  // is fought by hand
    static constexpr int32_t GUIDE_EVENT_BATTLE_SKILL_ID = 10102;
    static constexpr int32_t GUIDE_EVENT_STORY_SKILL_ID = 20302;
    static constexpr int32_t GUIDE_EVENT_BATTLE_AUTO_ID = 10103;
    static constexpr int32_t GUIDE_EVENT_STORY_AUTO_ID = 20802;

    // --- the tours: the victory or level that begins each, the one that makes it needless, its packages
    static constexpr int32_t ENERGY_REWARD_GUIDE_PASS_STAGE_ID = 10107;
    static constexpr int32_t ENERGY_REWARD = 1000;
    static constexpr int32_t ENERGY_REWARD_GUIDE_PACKAGE_ID = 201, ENERGY_REWARD_GUIDE_PACKAGE_NEXT_ID = 202;
    static constexpr int32_t PVP_GUIDE_NEED_LEVEL = 15;
    static constexpr int32_t PVP_GUIDE_PACKAGE_ID = 301, PVP_GUIDE_PACKAGE_NEXT_ID = 302;
    static constexpr int32_t PVP_GUIDE_POPUP_GUIDE_ID = 30103;  // points at a pop-up that doesn't always come
    static constexpr int32_t TALENT_GUIDE_PASS_STAGE_ID = 10203, TALENT_GUIDE_FORCE_PASS_STAGE_ID = 10204;
    static constexpr int32_t TALENT_GUIDE_PACKAGE_ID = 401, TALENT_GUIDE_LAST_GUIDE_ID = 40201;
    static constexpr int32_t TALENT_GUIDE_PACKAGE_NEXT_ID = 402;
    static constexpr int32_t SHOP_GUIDE_NEED_LEVEL = 10, SHOP_GUIDE_PACKAGE_ID = 501;
    static constexpr int32_t MINE_GUIDE_PACKAGE_ID = 601, MINE_GUIDE_PACKAGE_NEXT_ID = 602;
    static constexpr int32_t LOOT_GUIDE_PASS_STAGE_ID = 10109, LOOT_GUIDE_FORCE_PASS_STAGE_ID = 10110;
    static constexpr int32_t LOOT_GUIDE_PACKAGE_ID = 701, LOOT_GUIDE_PACKAGE_NEXT_ID = 702;
    static constexpr int32_t LOOT_GUIDE_LAST_GUIDE_ID = 70204;
    static constexpr int32_t NEWBEE_GUIDE_PASS_STAGE_ID = 10201, NEWBEE_GUIDE_FORCE_PASS_STAGE_ID = 10202;
    static constexpr int32_t NEWBEE_GUIDE_PACKAGE_ID = 801;
    static constexpr int32_t NEWBEE_GUIDE_PACKAGE_NEXT1_ID = 802, NEWBEE_GUIDE_PACKAGE_NEXT2_ID = 803;
    static constexpr int32_t NEWBEE_GUIDE_LAST_GUIDE_ID = 80301;
    static constexpr int32_t CHANGETEAM_GUIDE_PASS_STAGE_ID = 10301;
    static constexpr int32_t CHANGETEAM_GUIDE_FORCE_PASS_STAGE_ID = 10302;
    static constexpr int32_t CHANGETEAM_GUIDE_PACKAGE_ID = 901, CHANGETEAM_GUIDE_LAST_GUIDE_ID = 90203;
};

}  // namespace game
