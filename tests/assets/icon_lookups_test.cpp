#include "assets/icon_lookups.h"

#include "app/app_context.h"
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
    ScriptedTables tables{{"PBChestConfig", "ChestID,ChestResource\n7,store_little_chest_1\n"}};
};

// Each asks for a sprite that the packed art must have, under just this name.
TEST_F(IconLookupsTest, FindsTheSpriteOfEachThing) {
    Torvane::Game::PBStageConfig stage;
    stage.set_stageiconname("stage_boss");
    const std::pair<SpriteRef, const char*> cases[] = {
        {AppContext::GetTechBorderSprite(1), "icon_science_01"},
        {AppContext::GetTechBorderSprite(99), "icon_science_01"},
        {AppContext::GetChestIconSprite(7), "store_little_chest_1"},
        {AppContext::GetChestIconSprite(12345), "bg_passport_common_chest_01"},
        {AppContext::GetLevelMapStageStarSprite(3), "bg_star_report_3"},
        {AppContext::GetStarReportSprite(2), "bg_star_report_2_l"},
        {AppContext::GetFlagReportSprite(0), "bg_flag_defeat_report"},
        {AppContext::GetFlagReportSprite(1), "bg_flag_victory_report"},
        {AppContext::GetPetFrameSprite(3), "bg_frame_pet_03"},
        {AppContext::GetGuildTicketNumberSprite(5), "bg_ticket_05"},
        {AppContext::GetGuildTicketNumberSprite(12), nullptr},
        {AppContext::GetGuildLeaderSprite(GuildMemberVocation::ViceLeader), "bg_vice_president"},
        {AppContext::GetGuildLeaderSprite(GuildMemberVocation::Normal), nullptr},
        {AppContext::GetRangeTopThreeSprite(1), "bg_frist"},
        {AppContext::GetRangeTopThreeSprite(0), nullptr},
        {AppContext::GetRangeTopThreeSprite(4), nullptr},
        {AppContext::LoadSocialProfileSprite("hero_avatar_3"), "hero_avatar_3"},
        {AppContext::LoadSocialProfileSprite(""), "hero_avatar_12"},
        {AppContext::LoadSocialProfileSprite("nobody"), "hero_avatar_12"},
        {AppContext::GetPetClassImage("0"), "class_icon_0"},
        {AppContext::GetPetClassImage("9"), "pet_icon_0"},
        {AppContext::GetPetClassImage("2"), "pet_icon_2"},
        {AppContext::GetPetClassBackFrameImage("9"), "btn_classify_cube_141"},
        {AppContext::GetPetClassBackFrameImage("5"), nullptr},
        {AppContext::GetRuneQualityBackgroudSprite(4), "btn_classify_cube_191"},
        {AppContext::GetLevelDifficultyModeSprite(4, false), "icon_modes_hopless"},
        {AppContext::GetLevelDifficultyModeSprite(1, true), "icon_modes_normal_big"},
        {AppContext::GetLevelDifficultyModeSprite(5, true), nullptr},
        {AppContext::GetLevelDifficultyNodeSprite(stage), "stage_boss"},
        {AppContext::GetLevelDifficultyNodeLockSprite(1), "icon_lock_l"},
        {AppContext::GetLevelDifficultyNodeLockSprite(3), "icon_lock_hell"},
        {AppContext::GetLevelDifficultyNodeLockSprite(5), "icon_lock_l"},
        {AppContext::GetLevelDifficultyNodeBossSprite(2), "stage_boss_nightmare"},
        {AppContext::GetCurrencyIconSprite(41), "currency_icon_41"},
    };
    int number = 0;
    for (const auto& [sprite, name] : cases) {
        EXPECT_EQ(sprite != nullptr, name != nullptr) << "case " << number << ", " << (name ? name : "");
        if (sprite && name) EXPECT_EQ(sprite->name, name);
        ++number;
    }
}

TEST_F(IconLookupsTest, NamesWhatIsDrawn) {
    EXPECT_EQ(AppContext::GetGearQualityFrameName(9), "bg_frame_weapon_gray");
    EXPECT_EQ(AppContext::GetGearQualityBackgroundName(-1), "bg_frame_lock_bottom");
    EXPECT_EQ(AppContext::GetTournamentBracketIconName("Z"), "bg_senior_level");
    EXPECT_EQ(AppContext::GetTournamentBracketIconName("E"), "bg_primary_level");
    EXPECT_EQ(AppContext::GetStageGroupName(305), AppContext::GetStageGroupName(5));
    for (const LanguageInfo language : LanguageInfo::All)
        EXPECT_TRUE(AppContext::GetSprite(AppContext::GetLanguageIconName(language))) << language.Name;
    for (int quality = 0; quality <= 5; ++quality) {
        EXPECT_TRUE(AppContext::GetSprite(AppContext::GetGearQualityFrameName(quality))) << quality;
        EXPECT_TRUE(AppContext::GetSprite(AppContext::GetGearQualityBackgroundName(quality))) << quality;
    }
    for (const char* bracket : {"S", "E", "H"})
        EXPECT_TRUE(AppContext::GetSprite(AppContext::GetTournamentBracketIconName(bracket))) << bracket;
}

TEST_F(IconLookupsTest, ARuneOfUnknownQualityIsToldAndShownAsTheLowest) {
    std::string log;
    const auto previous = engine::SetLogWriter([&](engine::LogKind, std::string_view text) { log += text; });
    EXPECT_EQ(AppContext::GetRuneQualityIconSprite(7), AppContext::GetSprite("pet_icon_0"));
    engine::SetLogWriter(previous);
    EXPECT_EQ(log, "GetRuneQualityIconSprite Failed, quality out of range:7");
}

}  // namespace
}  // namespace game
