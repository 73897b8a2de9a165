/*
 * Checks which sprite of the packed art the icon lookups choose for levels, qualities, ids and
 * names, and what they do with values they don't know. The base fixture caches the sheets first,
 * so a lookup can be judged by the name of the sprite it returns. Some lookups return only a name;
 * for these the tests ask SpriteCache whether a sprite of that name exists. The chest lookup also
 * reads a config table, which the fixture supplies as text.
 */
#include "assets/icon_lookups.h"

#include "assets/sprite_cache.h"
#include "engine/base/log.h"
#include "guild/guild_member_vocation.h"
#include "proto/levelmap_config.pb.h"
#include "tests/assets/packed_sprites_fixture.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

using engine::SpriteRef;

class IconLookupsTest : public PackedSpritesTest {
  protected:
    // The first row names the columns and the second is the only chest, so 7 is found in the table
    // and 12345 is not.
    ScriptedTables tables{{"PBChestConfig", "ChestID,ChestResource\n7,store_little_chest_1\n"}};
};

// Each asks for a sprite that the packed art must have, under just this name.
TEST_F(IconLookupsTest, FindsTheSpriteOfEachThing) {
    Torvane::Game::PBStageConfig stage;
    stage.set_stageiconname("stage_boss");
    // A null name means that the lookup must return no sprite. Lookups differ in how they treat an
    // unknown value: tech level 99 gets the border of level 1 and chest 12345 a common chest,
    // while guild ticket 12 and top-three rank 4 get nothing.
    const std::pair<SpriteRef, const char*> cases[] = {
        {IconLookups::GetTechBorderSprite(1), "icon_science_01"},
        {IconLookups::GetTechBorderSprite(99), "icon_science_01"},
        {IconLookups::GetChestIconSprite(7), "store_little_chest_1"},
        {IconLookups::GetChestIconSprite(12345), "bg_passport_common_chest_01"},
        {IconLookups::GetLevelMapStageStarSprite(3), "bg_star_report_3"},
        {IconLookups::GetStarReportSprite(2), "bg_star_report_2_l"},
        {IconLookups::GetFlagReportSprite(0), "bg_flag_defeat_report"},
        {IconLookups::GetFlagReportSprite(1), "bg_flag_victory_report"},
        {IconLookups::GetPetFrameSprite(3), "bg_frame_pet_03"},
        {IconLookups::GetGuildTicketNumberSprite(5), "bg_ticket_05"},
        {IconLookups::GetGuildTicketNumberSprite(12), nullptr},
        {IconLookups::GetGuildLeaderSprite(GuildMemberVocation::ViceLeader), "bg_vice_president"},
        {IconLookups::GetGuildLeaderSprite(GuildMemberVocation::Normal), nullptr},
        {IconLookups::GetRangeTopThreeSprite(1), "bg_frist"},
        {IconLookups::GetRangeTopThreeSprite(0), nullptr},
        {IconLookups::GetRangeTopThreeSprite(4), nullptr},
        {IconLookups::LoadSocialProfileSprite("hero_avatar_3"), "hero_avatar_3"},
        {IconLookups::LoadSocialProfileSprite(""), "hero_avatar_12"},
        {IconLookups::LoadSocialProfileSprite("nobody"), "hero_avatar_12"},
        {IconLookups::GetPetClassImage("0"), "class_icon_0"},
        {IconLookups::GetPetClassImage("9"), "pet_icon_0"},
        {IconLookups::GetPetClassImage("2"), "pet_icon_2"},
        {IconLookups::GetPetClassBackFrameImage("9"), "btn_classify_cube_141"},
        {IconLookups::GetPetClassBackFrameImage("5"), nullptr},
        {IconLookups::GetRuneQualityBackgroudSprite(4), "btn_classify_cube_191"},
        {IconLookups::GetLevelDifficultyModeSprite(4, false), "icon_modes_hopless"},
        {IconLookups::GetLevelDifficultyModeSprite(1, true), "icon_modes_normal_big"},
        {IconLookups::GetLevelDifficultyModeSprite(5, true), nullptr},
        {IconLookups::GetLevelDifficultyNodeSprite(stage), "stage_boss"},
        {IconLookups::GetLevelDifficultyNodeLockSprite(1), "icon_lock_l"},
        {IconLookups::GetLevelDifficultyNodeLockSprite(3), "icon_lock_hell"},
        {IconLookups::GetLevelDifficultyNodeLockSprite(5), "icon_lock_l"},
        {IconLookups::GetLevelDifficultyNodeBossSprite(2), "stage_boss_nightmare"},
        {SpriteCache::GetCurrencyIconSprite(41), "currency_icon_41"},
    };
    // The number tells failing cases apart, since those that expect nothing have no name to print.
    int number = 0;
    for (const auto& [sprite, name] : cases) {
        // Whether there is a sprite is compared first, so a missing one and an unexpected one both
        // fail. The names are compared only when both exist, which keeps a null from being
        // dereferenced.
        EXPECT_EQ(sprite != nullptr, name != nullptr) << "case " << number << ", " << (name ? name : "");
        if (sprite && name) EXPECT_EQ(sprite->name, name);
        ++number;
    }
}

TEST_F(IconLookupsTest, NamesWhatIsDrawn) {
    // Quality 9 and -1 lie outside the 0 to 5 tried below, and Z is none of the brackets tried
    // there. Each must still give a usable name.
    EXPECT_EQ(IconLookups::GetGearQualityFrameName(9), "bg_frame_weapon_gray");
    EXPECT_EQ(IconLookups::GetGearQualityBackgroundName(-1), "bg_frame_lock_bottom");
    EXPECT_EQ(IconLookups::GetTournamentBracketIconName("Z"), "bg_senior_level");
    EXPECT_EQ(IconLookups::GetTournamentBracketIconName("E"), "bg_primary_level");
    // Comparing two calls shows that 305 and 5 share a name without tying the test to its wording.
    EXPECT_EQ(IconLookups::GetStageGroupName(305), IconLookups::GetStageGroupName(5));
    // A name is of use only if the packed art has a sprite for it, so each one is looked up for
    // real.
    for (const LanguageInfo language : LanguageInfo::All)
        EXPECT_TRUE(SpriteCache::GetSprite(IconLookups::GetLanguageIconName(language))) << language.Name;
    for (int quality = 0; quality <= 5; ++quality) {
        EXPECT_TRUE(SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(quality))) << quality;
        EXPECT_TRUE(SpriteCache::GetSprite(IconLookups::GetGearQualityBackgroundName(quality))) << quality;
    }
    for (const char* bracket : {"S", "E", "H"})
        EXPECT_TRUE(SpriteCache::GetSprite(IconLookups::GetTournamentBracketIconName(bracket))) << bracket;
}

TEST_F(IconLookupsTest, ARuneOfUnknownQualityIsToldAndShownAsTheLowest) {
    std::string log;
    // Texts are appended, so a second message would make the comparison below fail as well. The
    // writer holds a reference to the local log and has to be replaced before the test ends.
    const auto previous = engine::SetLogWriter([&](engine::LogKind, std::string_view text) { log += text; });
    EXPECT_EQ(IconLookups::GetRuneQualityIconSprite(7), SpriteCache::GetSprite("pet_icon_0"));
    engine::SetLogWriter(previous);
    EXPECT_EQ(log, "GetRuneQualityIconSprite Failed, quality out of range:7");
}

}  // namespace
}  // namespace game
