#pragma once
#include <cstdint>

#include "app/enum_extension.h"

namespace game {

// Events that the makers are told of, by the names under which they arrive there. Backups keep the marks of
// those that are told once by these names, files by their numbers: never change either.
// clang-format off
enum class AnalyticsFlags : int32_t {
    db_error, member_login_send, member_login_response, FTUE_opening_yes, FTUE_opening_no, FTUE_A_quest_exp,
    FTUE_B_quest_exp, highest_level_completed, user_level_reached, FTUE_task_completed, FTUE_mail_checked,
    FTUE_forum_clicked, FTUE_map_reward_collected, FTUE_main_char_clicked, FTUE_step_reward_clicked,
    FTUE_last_day_checked, FTUE_battle_6_finished, FTUE_battle_7_finished, FTUE_battle_8_finished,
    FTUE_battle_9_finished, FTUE_battle_10_finished, FTUE_battle_20_finished, FTUE_battle_30_finished,
    step_item_refreshed, hero_refreshed, equipment_refreshed, hero_gem_purchased, equipment_gem_purchased,
    equipment_slot_purchased, steps_ad_rewarded, hero_purchased, equipment_purchased, skill_levelled,
    skill_swapped, technology_levelled, step_item_purchased, task_completed, level_revisited,
    relic_equipped, relic_levelled, relic_auto_equipped, step_reward_refreshed, step_reward_collected,
    tutorial_clicked, FTUE_tutorial_started, FTUE_0_sync_failed, FTUE_0_sync_successed, FTUE_0_faq_clicked,
    FTUE_3_faq_clicked, FTUE_0_switch_device_clicked, B_FTUE_3_switch_device_clicked, FTUE_0_story_finished,
    FTUE_1_battle_finished, FTUE_2_battle_failed, FTUE_2_hero_levelled, FTUE_2_battle_finished,
    FTUE_3_step_converted, FTUE_3_hero_levelled, FTUE_3_battle_finished, FTUE_4_relic_equipped,
    FTUE_4_battle_finished, FTUE_5_relic_levelled, FTUE_tutorial_completed, FTUE_tutorial_clicked,
    FTUE_7day_reward_clicked, FTUE_1st_stage_10101_clicked, FTUE_1st_stage_10102_clicked,
    FTUE_1st_stage_10103_clicked, FTUE_1st_stage_10104_clicked, FTUE_1st_stage_10105_clicked,
    FTUE_1st_stage_10106_clicked, FTUE_1st_home_clicked, FTUE_1st_hero_clicked, FTUE_1st_quest_clicked,
    FTUE_1st_vip_clicked, FTUE_1st_apprentice_clicked, FTUE_1st_mail_clicked, FTUE_1st_settings_clicked,
    FTUE_1st_faq_clicked, FTUE_1st_starter_clicked, FTUE_1st_diamond_clicked, FTUE_1st_returned,
    pvp_battled, pvp_refreshed, pvp_team_changed, pvp_free_refreshed, pvp_gem_refreshed, honor_refreshed,
    hero_starred, talent_clicked, talent_tab_clicked, skin_drawed, gem_ad_rewarded, map_bonus_ad_rewarded,
    hero_shop_gem_refreshed, equipment_shop_gem_refreshed, guild_shop_refreshed, pvp_times_gem_purchased,
    checkin_gem_purchased, lottery_gem_purchased, pet_mutation_gem_refreshed, tower_chest_gem_purchased,
    step_gem_purchased, map_bonus_storage_gem_purchased, equipment_bag_gem_purchased,
    darkrush_gem_purchased, pet_slot_darkrush_gem_purchased, pet_slot_pvp_gem_purchased,
    pet_slot_pve_gem_purchased, stamina_storage_gem_purchased, stamina_gem_purchased, fit_checked,
    fit_gem_purchased, fit_ad_purchased, fit_backtrack_gem_purchased, glyph_mine_gem_unlocked,
    glyph_mine_digged, glyph_mine_ad_unlocked, glyph_bag_slot_gem_purchased,
    hero_passive_skill_gem_refreshed, guild_shop_gem_refreshed, arena_shop_gem_refreshed, fit_completed,
};
// clang-format on

template <>
struct EnumRange<AnalyticsFlags> {
    static constexpr int32_t FROM = 0;
    static constexpr int32_t TO = int32_t(AnalyticsFlags::fit_completed) + 1;
};

}  // namespace game
