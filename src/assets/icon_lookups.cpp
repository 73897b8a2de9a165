/*
 * Turns qualities, ids, ranks and other game values into sprite names and, in most methods, asks
 * SpriteCache for the sprite of that name. A name comes from a constant table searched by
 * FindName, from a number formatted into a fixed pattern, or from a config row. A few methods stop
 * at the name, so their callers do the sprite lookup themselves. What happens to an unknown value
 * differs by method: it gets the entry of quality 0, a fixed default, an empty name or nullptr.
 * Some methods first have a sprite sheet cached or an asset bundle loaded, and that step must stay
 * ahead of the lookup.
 */
#include "assets/icon_lookups.h"

#include <map>

#include "app/texts.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "engine/base/log.h"
#include "guild/guild_member_vocation.h"
#include "proto/levelmap_config.pb.h"
#include "proto/quests_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using engine::SpriteRef;
using Torvane::Game::PBChestConfig;

using NamesByNumber = std::map<int, const char*>;
using NamesByText = std::map<std::string_view, const char*>;

// Covers qualities 0 to 5. Entry 0 has to stay, because GetGearQualityBackgroundName reads it with
// at(0) on every call, and at throws when the key is absent.
const NamesByNumber s_gearQualityBackgroundMaps{
    {0, "bg_frame_lock_bottom"}, {1, "bg_frame_weapon_bottom"},      {2, "bg_frame_weapon_bottom_purple"},
    {3, "bg_frame_suit_bottom"}, {4, "bg_frame_weapon_bottom_gold"}, {5, "bg_frame_weapon_bottom_red"}};
// Needs its entry 0 for the same reason. Loot frames are chosen from this table too, so a changed
// name shows on loot as well as on gear.
const NamesByNumber s_gearQualityFrameMaps{{0, "bg_frame_weapon_gray"},   {1, "bg_frame_weapon"},
                                           {2, "bg_frame_weapon_purple"}, {3, "bg_frame_suit"},
                                           {4, "bg_frame_weapon_gold"},   {5, "bg_frame_weapon_red"}};
// Ends at 4, unlike the gear tables, so a rune of quality 5 is logged as out of range and drawn
// with entry 0.
const NamesByNumber s_runeQualityBackgroundMaps{{0, "btn_classify_cube_0"},
                                                {1, "btn_classify_cube_161"},
                                                {2, "btn_classify_cube_181"},
                                                {3, "btn_classify_cube_131"},
                                                {4, "btn_classify_cube_191"}};
const NamesByNumber s_runeQualityIconMaps{
    {0, "pet_icon_0"}, {1, "pet_icon_1"}, {2, "pet_icon_2"}, {3, "pet_icon_3"}, {4, "pet_icon_4"}};
// Keyed by text because class ids arrive as text. The match is exact: "4" is found, "04" is not.
// The ids jump from "4" to "9".
const NamesByText s_petClassBackFrames{{"0", "btn_classify_cube_0"},   {"1", "btn_classify_cube_161"},
                                       {"2", "btn_classify_cube_181"}, {"3", "btn_classify_cube_131"},
                                       {"4", "btn_classify_cube_191"}, {"9", "btn_classify_cube_141"}};
// Ten brackets share three pictures: S and A to D, then E to G, then H and I.
const NamesByText s_bracketBackMaps{{"S", "bg_intermediate_level"}, {"A", "bg_intermediate_level"},
                                    {"B", "bg_intermediate_level"}, {"C", "bg_intermediate_level"},
                                    {"D", "bg_intermediate_level"}, {"E", "bg_primary_level"},
                                    {"F", "bg_primary_level"},      {"G", "bg_primary_level"},
                                    {"H", "bg_senior_level"},       {"I", "bg_senior_level"}};
// Keyed by the Name of each LanguageInfo, the same field that GetLanguageIconName searches with. A
// new language needs a row here to get a flag.
const NamesByText s_languageAssetMaps{{LanguageInfo::English.Name, "bg_flag_01_setting"},
                                      {LanguageInfo::Chinese_Hans.Name, "bg_flag_07_setting"},
                                      {LanguageInfo::Chinese_Hant.Name, "bg_flag_08_setting"},
                                      {LanguageInfo::French.Name, "bg_flag_04_setting"},
                                      {LanguageInfo::German.Name, "bg_flag_02_setting"},
                                      {LanguageInfo::Italian.Name, "bg_flag_03_setting"},
                                      {LanguageInfo::Japanese.Name, "bg_flag_09_setting"},
                                      {LanguageInfo::Korean.Name, "bg_flag_10_setting"},
                                      {LanguageInfo::Portuguese.Name, "bg_flag_06_setting"},
                                      {LanguageInfo::Russian.Name, "bg_flag_11_setting"},
                                      {LanguageInfo::Spanish.Name, "bg_flag_05_setting"}};

// Works for tables with number keys and with text keys. The fallback is an ordinary argument, so
// it is evaluated before the search, even when the key is then found.
template <class Names, class Key>
const char* FindName(const Names& names, const Key& key, const char* otherwise) {
    // One find serves both the test and the result. Indexing with [] would not compile on a const
    // map, and on a mutable one it would insert a null name for each unknown key.
    const auto found = names.find(key);
    return found == names.end() ? otherwise : found->second;
}

// Shared by both rune lookups; operation is the name of the calling method, used in the log entry.
// A quality of 7 or -1 is logged and then drawn as quality 0, so a bad value leaves a trace
// without leaving a gap on the page.
SpriteRef GetRuneSprite(const NamesByNumber& names, int quality, std::string_view operation) {
    if (!names.contains(quality))
        engine::LogError(fmt::format("{} Failed, quality out of range:{}", operation, quality));
    // Since at(0) runs on each call, a table passed in here must have an entry for 0.
    return SpriteCache::GetSprite(FindName(names, quality, names.at(0)));
}

}  // namespace

SpriteRef IconLookups::GetGearImage(std::string_view gearIconId) {
    // Comes before the lookup, which would otherwise search for a sprite whose sheet may not be
    // cached yet.
    SpriteCache::CacheSpritesIn_NETWORK_AB_EQUIP();
    return SpriteCache::GetSprite(gearIconId);
}

SpriteRef IconLookups::GetClassIconButtonBackSprite(std::string_view name) {
    SpriteCache::CacheSpritesIn_PET_AB_UI();
    return SpriteCache::GetSprite(name);
}

SpriteRef IconLookups::GetPetImageByAvatarName(std::string_view petAvatarName) {
    SpriteCache::CacheSpritesIn_PET_AB_UI();
    return SpriteCache::GetSprite(petAvatarName);
}

// Loot type 3 becomes "loot_icon_3". The formatted text then selects the overload that takes a
// name, so there is no recursion.
SpriteRef IconLookups::GetLootIconSprite(int lootType) {
    return GetLootIconSprite(fmt::format("loot_icon_{}", lootType));
}

SpriteRef IconLookups::GetChestIconSprite(int chestId) {
    // The row is null for an id without a config, hence the test before its resource name is read.
    const PBChestConfig* chest = GetConfig<PBChestConfig>(chestId);
    return SpriteCache::GetSprite(chest ? chest->chestresource() : "bg_passport_common_chest_01");
}

SpriteRef IconLookups::GetTechBorderSprite(int) { return SpriteCache::GetSprite("icon_science_01"); }

// Pads the number to two digits: 7 gives "bg_ticket_07" and 12 gives "bg_ticket_12".
SpriteRef IconLookups::GetGuildTicketNumberSprite(int number) {
    return SpriteCache::GetSprite(fmt::format("bg_ticket_{:02}", number));
}

std::string IconLookups::GetGearQualityBackgroundName(int quality) {
    return FindName(s_gearQualityBackgroundMaps, quality, s_gearQualityBackgroundMaps.at(0));
}

std::string IconLookups::GetGearQualityFrameName(int quality) {
    return FindName(s_gearQualityFrameMaps, quality, s_gearQualityFrameMaps.at(0));
}

SpriteRef IconLookups::GetRuneQualityBackgroudSprite(int quality) {
    return GetRuneSprite(s_runeQualityBackgroundMaps, quality, "GetRuneQualityBackgroudSprite");
}

SpriteRef IconLookups::GetRuneQualityIconSprite(int quality) {
    return GetRuneSprite(s_runeQualityIconMaps, quality, "GetRuneQualityIconSprite");
}

SpriteRef IconLookups::GetPetFrameSprite(int quality) {
    return SpriteCache::GetSprite(fmt::format("bg_frame_pet_{:02}", quality));
}

// Two ids break the pattern. Class "0" has a picture of its own, "class_icon_0", and class "9"
// takes "pet_icon_0", which the pattern would otherwise give to "0". Class "3" simply becomes
// "pet_icon_3".
SpriteRef IconLookups::GetPetClassImage(std::string_view classId) {
    if (classId == "0") return SpriteCache::GetSprite("class_icon_0");
    return SpriteCache::GetSprite(fmt::format("pet_icon_{}", classId == "9" ? "0" : classId));
}

std::string IconLookups::GetPetClassBackFrameImageName(std::string_view classId) {
    return FindName(s_petClassBackFrames, classId, "");
}

SpriteRef IconLookups::GetPetClassBackFrameImage(std::string_view classId) {
    return SpriteCache::GetSprite(GetPetClassBackFrameImageName(classId));
}

SpriteRef IconLookups::GetLevelMapStageStarSprite(int starCount) {
    return SpriteCache::GetSprite(fmt::format("bg_star_report_{}", starCount));
}

// Differs from GetLevelMapStageStarSprite by the "_l" ending and by loading the battle bundle
// first: 2 stars give "bg_star_report_2_l" here and "bg_star_report_2" there.
SpriteRef IconLookups::GetStarReportSprite(int starCount) {
    AssetManager::LoadAssetBundleFromStreamingAssetsWithName(AssetBundleConfigMap::AB_BATTLE);
    return SpriteCache::GetSprite(fmt::format("bg_star_report_{}_l", starCount));
}

SpriteRef IconLookups::GetFlagReportSprite(int starCount) {
    // No stars means defeat; every other count shows the victory flag.
    return SpriteCache::GetSprite(starCount == 0 ? "bg_flag_defeat_report" : "bg_flag_victory_report");
}

SpriteRef IconLookups::GetLevelDifficultyModeSprite(int difficulty, bool isBig) {
    static const NamesByNumber s_names{{1, "icon_modes_normal"},
                                       {2, "icon_modes_nightmare"},
                                       {3, "icon_modes_hell"},
                                       {4, "icon_modes_hopless"}};
    // Held as a std::string so that it can be tested for emptiness and extended with "_big".
    // Difficulty 2 with isBig gives "icon_modes_nightmare_big"; an unknown difficulty returns
    // nullptr without asking the cache.
    const std::string name = FindName(s_names, difficulty, "");
    return name.empty() ? nullptr : SpriteCache::GetSprite(isBig ? name + "_big" : name);
}

SpriteRef IconLookups::GetLevelDifficultyNodeSprite(const Torvane::Game::PBStageConfig& stage) {
    return SpriteCache::GetSprite(stage.stageiconname());
}

SpriteRef IconLookups::GetLevelDifficultyNodeLockSprite(int difficulty) {
    // Difficulty 1 has no row, so it shares the plain "icon_lock_l" with unknown difficulties.
    static const NamesByNumber s_names{
        {2, "icon_lock_nightmare"}, {3, "icon_lock_hell"}, {4, "icon_lock_hopless"}};
    return SpriteCache::GetSprite(FindName(s_names, difficulty, "icon_lock_l"));
}

SpriteRef IconLookups::GetLevelDifficultyNodeBossSprite(int difficulty) {
    // Here too difficulty 1 is left to the fallback, the plain "stage_boss".
    static const NamesByNumber s_names{
        {2, "stage_boss_nightmare"}, {3, "stage_boss_hell"}, {4, "stage_boss_hopless"}};
    return SpriteCache::GetSprite(FindName(s_names, difficulty, "stage_boss"));
}

std::string IconLookups::GetStageGroupName(int stageGroupId) {
    // Keeps the last two digits of the id and moves them into the range from 100 to 199. Groups
    // 105, 205 and 305 all come to 5 + 100 and so read the text "world_stage_group_name_105".
    return GetText(fmt::format("world_stage_group_name_{}", stageGroupId % 100 + 100));
}

SpriteRef IconLookups::GetGuildLeaderSprite(GuildMemberVocation vocation) {
    switch (vocation) {
        case GuildMemberVocation::Leader:
            return SpriteCache::GetSprite("bg_president");
        case GuildMemberVocation::ViceLeader:
            return SpriteCache::GetSprite("bg_vice_president");
        case GuildMemberVocation::Elite:
            return SpriteCache::GetSprite("bg_elite");
        // Members of any other vocation have no badge, so the caller has to cope with nullptr.
        default:
            return nullptr;
    }
}

SpriteRef IconLookups::GetRangeTopThreeSprite(int rank) {
    // Ranks outside 1 to 3 have no row and are looked up with an empty name.
    static const NamesByNumber s_names{{1, "bg_frist"}, {2, "bg_second"}, {3, "bg_third"}};
    return SpriteCache::GetSprite(FindName(s_names, rank, ""));
}

SpriteRef IconLookups::LoadSocialProfileSprite(std::string_view profilePicture) {
    // The result itself tells whether the picture is known; the default face is looked up only
    // when this one is null.
    SpriteRef known = SpriteCache::GetSprite(profilePicture);
    return known ? known : SpriteCache::GetSprite("hero_avatar_12");
}

std::string IconLookups::GetTournamentBracketIconName(std::string_view bracketId) {
    // An unknown bracket gets the same picture as H and I.
    return FindName(s_bracketBackMaps, bracketId, "bg_senior_level");
}

std::string IconLookups::GetLanguageIconName(LanguageInfo language) {
    return FindName(s_languageAssetMaps, language.Name, "");
}

}  // namespace game
