#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "app/language_info.h"
#include "assets/sprite_cache.h"
#include "engine/draw/sprite.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

enum class GuildMemberVocation : int32_t;

// Turns what a rule knows of a thing (its quality, its class, its rank) into the sprite that shows it, so
// that no view puts sprite names together. A sprite that isn't there is nothing; a name that isn't there is
// empty.
class IconLookups {
  public:
    // --- by the icon name that a config row gives
    static engine::SpriteRef GetTechIconSprite(std::string_view icon) { return SpriteCache::GetSprite(icon); }
    static engine::SpriteRef GetLootIconSprite(std::string_view icon) { return SpriteCache::GetSprite(icon); }
    static engine::SpriteRef GetClassIconSprite(std::string_view icon) {
        return SpriteCache::GetSprite(icon);
    }
    static engine::SpriteRef GetLevelMapStageIconSprite(std::string_view icon) {
        return SpriteCache::GetSprite(icon);
    }
    static engine::SpriteRef GetLevelMapBgSprite(std::string_view icon) {
        return SpriteCache::GetSprite(icon);
    }
    static engine::SpriteRef GetLevelMapItemSprite(std::string_view icon) {
        return SpriteCache::GetSprite(icon);
    }
    static engine::SpriteRef GetHeroAvata(std::string_view avatarId) {
        return SpriteCache::GetSprite(avatarId);
    }
    static engine::SpriteRef GetPlayerBuffImage(std::string_view iconId) {
        return SpriteCache::GetSprite(iconId);
    }
    // These make sure that their sheets are cached.
    static engine::SpriteRef GetGearImage(std::string_view gearIconId);
    static engine::SpriteRef GetClassIconButtonBackSprite(std::string_view name);
    static engine::SpriteRef GetPetImageByAvatarName(std::string_view petAvatarName);

    // --- things
    static engine::SpriteRef GetLootIconSprite(int lootType);
    static engine::SpriteRef GetChestIconSprite(int chestId);  // a common chest when the id is unknown
    static engine::SpriteRef GetTechBorderSprite(int techId);  // the same for all
    static engine::SpriteRef GetGuildTicketNumberSprite(int number);

    // --- qualities; one that doesn't exist looks like the lowest
    static std::string GetGearQualityBackgroundName(int quality);
    static std::string GetGearQualityFrameName(int quality);
    static engine::SpriteRef GetRuneQualityBackgroudSprite(int quality);
    static engine::SpriteRef GetRuneQualityIconSprite(int quality);
    static engine::SpriteRef GetPetFrameSprite(int quality);

    // --- pet classes, by their id as text
    static engine::SpriteRef GetPetClassImage(std::string_view classId);
    static std::string GetPetClassBackFrameImageName(std::string_view classId);
    static engine::SpriteRef GetPetClassBackFrameImage(std::string_view classId);

    // --- stages and battles
    static engine::SpriteRef GetLevelMapStageStarSprite(int starCount);
    static engine::SpriteRef GetStarReportSprite(int starCount);
    static engine::SpriteRef GetFlagReportSprite(int starCount);
    static engine::SpriteRef GetLevelDifficultyModeSprite(int difficulty, bool isBig);
    static engine::SpriteRef GetLevelDifficultyNodeSprite(const Torvane::Game::PBStageConfig& stage);
    static engine::SpriteRef GetLevelDifficultyNodeLockSprite(int difficulty);
    static engine::SpriteRef GetLevelDifficultyNodeBossSprite(int difficulty);
    // The name of a group of stages is the same in every difficulty.
    static std::string GetStageGroupName(int stageGroupId);

    // --- players
    static engine::SpriteRef GetGuildLeaderSprite(GuildMemberVocation vocation);
    static engine::SpriteRef GetRangeTopThreeSprite(int rank);
    // A player whose picture isn't known has a hero's face.
    static engine::SpriteRef LoadSocialProfileSprite(std::string_view profilePicture);
    static std::string GetTournamentBracketIconName(std::string_view bracketId);
    static std::string GetLanguageIconName(LanguageInfo language);
};

}  // namespace game
