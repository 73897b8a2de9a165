#include "assets/sprite_catalogue.h"

#include <unordered_map>

#include "assets/asset_bundle_config_map.h"
#include "assets/view_item_type.h"

namespace game {
namespace {

struct Sheet {
    const char* bundle;
    const char* name;
};
constexpr Sheet STARTUP{AssetBundleConfigMap::AB_STARTUP, "startup_sheets.png"};
constexpr Sheet STARTUP_2{AssetBundleConfigMap::AB_STARTUP, "startup_sheets2.png"};
constexpr Sheet TUTORIAL{AssetBundleConfigMap::AB_UI, "tutorial_sheets1.png"};
constexpr Sheet HOME_MAP{AssetBundleConfigMap::AB_STARTUP, "home_map_sheets.png"};
constexpr Sheet LEVEL_MAP{AssetBundleConfigMap::AB_STARTUP, "level_map_sheets3.png"};
constexpr Sheet SETTING{AssetBundleConfigMap::AB_UI, "setting_sheets.png"};
constexpr Sheet LOADING{AssetBundleConfigMap::AB_LOADING, "loading_sheets.png"};
constexpr Sheet MARKET{AssetBundleConfigMap::AB_UI, "market_sheets.png"};
constexpr Sheet LOTTERY{AssetBundleConfigMap::AB_UI, "lottery_sheets.png"};
constexpr Sheet EQUIPMENT{AssetBundleConfigMap::AB_UI, "equipment_sheets.png"};
// A large picture is a sheet by itself, named like its sprite.
constexpr Sheet PICTURE{AssetBundleConfigMap::AB_STARTUP, ""};

struct Entry {
    ViewItemType type;
    const Sheet& sheet;
    const char* sprite;
};

constexpr Entry CATALOGUE[] = {
    {ViewItemType::HomeMap_BG_A, PICTURE, "bg_front_land_01"},
    {ViewItemType::HomeMap_BG_B, PICTURE, "bg_front_land_02"},
    {ViewItemType::HomeMap_BG_C, PICTURE, "bg_front_land_03"},
    {ViewItemType::HomeMap_BG_D, PICTURE, "bg_front_land_04"},
    {ViewItemType::HomeMap_Sky_1, PICTURE, "bg_back_sky_01"},
    {ViewItemType::HomeMap_Sky_2, PICTURE, "bg_back_sky_02"},
    {ViewItemType::HomeMap_Ground_1, PICTURE, "bg_ground_01"},
    {ViewItemType::HomeMap_Ground_2, PICTURE, "bg_ground_02"},
    {ViewItemType::HomeMap_Ground_Tower_1, PICTURE, "bg_ground_tower_01"},
    {ViewItemType::HomeMap_Ground_Tower_2, PICTURE, "bg_ground_tower_02"},
    {ViewItemType::HomeMap_Tower_Water_1, PICTURE, "bg_tower_water_01"},
    {ViewItemType::HomeMap_Tower_Water_2, PICTURE, "bg_tower_water_02"},

    {ViewItemType::HomeMap_Island_1, HOME_MAP, "bg_island_01"},
    {ViewItemType::HomeMap_Island_2, HOME_MAP, "bg_island_02"},
    {ViewItemType::HomeMap_StepProgress_1, HOME_MAP, "bg_towerenergy_01"},
    {ViewItemType::HomeMap_StepProgress_2, HOME_MAP, "bg_towerenergy_02"},
    {ViewItemType::HomeMap_StepProgress_3, HOME_MAP, "bg_towerenergy_03"},
    {ViewItemType::HomeButton_Title_Enable, HOME_MAP, "btn_title_01"},
    {ViewItemType::HomeButton_Title_Disable, HOME_MAP, "btn_title_03"},

    {ViewItemType::Tab_Blue_First, STARTUP, "btn_tab_gray_hit_01"},
    {ViewItemType::Tab_Blue, STARTUP, "btn_tab_gray_hit_02"},
    {ViewItemType::Tab_Gray_First, STARTUP, "btn_tab_gray_01"},
    {ViewItemType::Tab_Gray, STARTUP, "btn_tab_gray_02"},
    {ViewItemType::CurrencyAdd, STARTUP, "icon_add_01"},
    {ViewItemType::CurrencyBar_BG, STARTUP, "bg_base_bar"},
    {ViewItemType::CurrencyBar_Bubble_Triangle, STARTUP, "bg_bubble_hint_02"},
    {ViewItemType::CurrencyBar_Bubble_Frame, STARTUP, "bg_bubble_hint_01"},
    {ViewItemType::CurrencyBar_IconFrame, STARTUP, "bg_frame_blue_common"},
    {ViewItemType::CurrencyBar_IconPulldown, STARTUP, "btn_pulldown_m"},
    {ViewItemType::CurrencyBar_Text_Bg, STARTUP, "bg_shadow_frame_currency"},
    {ViewItemType::CurrencyBar_Icon_Add, STARTUP, "icon_add_bar"},
    {ViewItemType::CurrencyBar_Icon_Ask, STARTUP, "icon_angle_mark"},
    {ViewItemType::Slot_Lock, STARTUP, "icon_lock_l"},
    {ViewItemType::Slot_Lock_BG, STARTUP, "bg_frame_lock_bottom"},
    {ViewItemType::Slot_Remove, STARTUP, "bg_delete"},
    {ViewItemType::Slot_Select_Border, STARTUP, "bg_select_frame_yel"},
    {ViewItemType::Class_Hit_BG, STARTUP, "btn_classify_cube_hit"},
    {ViewItemType::Class_UnHit_BG, STARTUP, "btn_classify_cube"},
    {ViewItemType::Rune_Icon_BG_Material, STARTUP, "bg_baseboard_stone_01"},
    {ViewItemType::Rune_Icon_BG_Package, STARTUP, "bg_baseboard_stone_02"},
    {ViewItemType::Property_Group_BG, STARTUP, "bg_shadow_gradual"},
    {ViewItemType::DefaultRole, STARTUP, "bg_role"},
    {ViewItemType::AvatarBar_Bg, STARTUP, "bg_base_player_bar"},
    {ViewItemType::AvatarBar_Name_Bg, STARTUP, "bg_shadow_frame_name"},
    {ViewItemType::AvatarBar_Progress_Bg, STARTUP, "bg_shadow_common"},
    {ViewItemType::AvatarBar_Progress_Filler, STARTUP, "bg_progress_01_hero"},
    {ViewItemType::AvatarBar_Head_Set, STARTUP, "icon_head_set"},
    {ViewItemType::Home, STARTUP, "icon_home_map"},
    {ViewItemType::Adventure, STARTUP, "icon_advanture_map"},
    {ViewItemType::Hero, STARTUP, "icon_hero_map"},
    {ViewItemType::Shop, STARTUP, "icon_shop_map"},
    {ViewItemType::Task, STARTUP, "icon_task_map"},
    {ViewItemType::BottomBar_ItemBg, STARTUP, "btn_main_02"},
    {ViewItemType::BottomBar_ItemBg0, STARTUP, "btn_main_01"},
    {ViewItemType::BottomBar_ItemBg_Select, STARTUP, "btn_main_04"},
    {ViewItemType::BottomBar_ItemBg0_Select, STARTUP, "btn_main_03"},
    {ViewItemType::BottomBar_ItemShadow, STARTUP, "bg_shadow_bar"},
    {ViewItemType::ItemBar_Open, STARTUP, "icon_others_map_02"},
    {ViewItemType::ItemBar_Close, STARTUP, "icon_others_map_01"},
    {ViewItemType::LEVEL_MAP_UI_BTN_BG, STARTUP, "btn_function_map"},
    {ViewItemType::LEVEL_MAP_UI_SELECT_GROUP_BTN, STARTUP, "bg_arrows"},
    {ViewItemType::Small_Star, STARTUP, "bg_star"},
    {ViewItemType::Small_Star_Gray, STARTUP, "bg_star_gray"},
    {ViewItemType::Setting, STARTUP, "btn_setting"},
    {ViewItemType::Forum, STARTUP, "btn_forum"},
    {ViewItemType::Mail, STARTUP, "btn_mail"},
    {ViewItemType::MonthCard, STARTUP, "btn_badge"},
    {ViewItemType::Achievement, STARTUP, "btn_achievement"},
    {ViewItemType::Book, STARTUP, "btn_book"},
    {ViewItemType::Daily, STARTUP, "btn_task"},
    {ViewItemType::Icon_Steps_Small, STARTUP, "icon_step_s"},
    {ViewItemType::Icon_Sellout, STARTUP, "bg_sellout"},
    {ViewItemType::BUTTON_GREEN_ENABLE, STARTUP, "btn_green_l"},
    {ViewItemType::Skill_Question, STARTUP, "icon_question"},

    {ViewItemType::Equipment_Icon_BG, STARTUP_2, "bg_frame_weapon_bottom"},
    {ViewItemType::Gear_Icon_BG, STARTUP_2, "bg_frame_suit_bottom"},
    {ViewItemType::Frame_WeaponBottom, STARTUP_2, "bg_frame_weapon_bottom"},
    {ViewItemType::Frame_IconEquip, STARTUP_2, "bg_frame_weapon"},
    {ViewItemType::Frame_IconEquip_Epic, STARTUP_2, "bg_frame_skin"},
    {ViewItemType::Frame_IconEquip_Rare, STARTUP_2, "bg_frame_skin_senior"},
    {ViewItemType::Frame_Material, STARTUP_2, "bg_frame_material"},
    {ViewItemType::Frame_IconHero, STARTUP_2, "bg_frame_hero"},
    {ViewItemType::Pet, STARTUP_2, "icon_pet_map"},
    {ViewItemType::InviteCode, STARTUP_2, "btn_recommend"},
    {ViewItemType::Shake_Roate, STARTUP_2, "tutorial_arrow"},
    {ViewItemType::Hero_Tab_Select_BG, STARTUP_2, "btn_down_01"},
    {ViewItemType::Hero_Tab_UnSelect_BG, STARTUP_2, "btn_down_02"},
    {ViewItemType::Frame_Skill, STARTUP_2, "bg_frame_skills"},
    {ViewItemType::Frame_Skill_Variated, STARTUP_2, "bg_frame_skills_y"},
    {ViewItemType::Gear_Lock_State, STARTUP_2, "icon_locked"},
    {ViewItemType::Gear_Unlock_State, STARTUP_2, "icon_unlocked"},
    {ViewItemType::Gear_Compare_Max_Level_On, STARTUP_2, "btn_switch_on"},
    {ViewItemType::Gear_Compare_Max_Level_Off, STARTUP_2, "btn_switch_off"},

    {ViewItemType::LEVEL_MAP_UI_COLLECT_STAR_REWARDS_BTN, LEVEL_MAP, "icon_staraward_map"},
    {ViewItemType::LEVEL_MAP_UI_COLLECT_ALL_CURRENCY_BTN, LEVEL_MAP, "icon_magnet_map"},
    {ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_FULL, LEVEL_MAP, "bg_bubblefull_map"},
    {ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_EMPTY, LEVEL_MAP, "map_award"},
    {ViewItemType::LEVEL_MAP_COLLECT_CURRENCY_BTN_BG_NOT_FULL, LEVEL_MAP, "bg_bubble_map"},

    {ViewItemType::LoadingBar_Bg, LOADING, "bg_shadow_frame"},
    {ViewItemType::LoadingBar_Filler, LOADING, "bg_progress_02_hero"},
    {ViewItemType::LoadingBar_Role_1, LOADING, "bg_role_animat_01"},
    {ViewItemType::LoadingBar_Role_2, LOADING, "bg_role_animat_02"},

    {ViewItemType::Slot_Add, EQUIPMENT, "bg_add_equip"},

    {ViewItemType::Player_Connect_Phone_Icon, SETTING, "icon_connect_phone"},
    {ViewItemType::Player_Connect_Fitbit_Icon, SETTING, "icon_fitbit"},
    {ViewItemType::Player_Connect_GoogleFit_Icon, SETTING, "icon_google_Fit"},
    {ViewItemType::Player_Connect_SamsungHealth_Icon, SETTING, "icon_samsung_health"},
    {ViewItemType::Player_Connect_AppleWatch_Icon, SETTING, "icon_connect_applewatch"},

    {ViewItemType::StepRunning_1, TUTORIAL, "bg_step_01"},
    {ViewItemType::StepRunning_2, TUTORIAL, "bg_step_02"},
    {ViewItemType::StepRunning_3, TUTORIAL, "bg_step_03"},
    {ViewItemType::Shake_1, TUTORIAL, "bg_shake_01"},
    {ViewItemType::Shake_2, TUTORIAL, "bg_shake_02"},
    {ViewItemType::StepTest_tutorial_02_hint, TUTORIAL, "tutorial_02_hint"},
    {ViewItemType::StepTest_tutorial_03_hint, TUTORIAL, "tutorial_03_hint"},
    {ViewItemType::StepTest_tutorial_04_hint, TUTORIAL, "tutorial_04_hint"},
    {ViewItemType::StepTest_tutorial_05_hint, TUTORIAL, "tutorial_05_hint"},

    {ViewItemType::Market_Tab_Select_BG, MARKET, "btn_market_01"},
    {ViewItemType::Market_Tab_UnSelect_BG, MARKET, "btn_market_02"},

    {ViewItemType::Gacha_Shop_Tab_Select_BG, LOTTERY, "btn_raffle_01"},
    {ViewItemType::Gacha_Shop_Tab_UnSelect_BG, LOTTERY, "btn_raffle_02"},
};

SpriteCatalogue::Place MakePlace(const Entry& entry) {
    const std::string sheet = entry.sheet.name;
    return {entry.sheet.bundle, sheet.empty() ? entry.sprite + std::string(".png") : sheet, entry.sprite};
}

}  // namespace

const SpriteCatalogue::Place* SpriteCatalogue::Find(ViewItemType type) {
    static const auto s_places = [] {
        std::unordered_map<ViewItemType, Place> places;
        for (const Entry& entry : CATALOGUE) places.emplace(entry.type, MakePlace(entry));
        return places;
    }();
    const auto place = s_places.find(type);
    return place == s_places.end() ? nullptr : &place->second;
}

}  // namespace game
