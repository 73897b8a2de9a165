#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

namespace game {

// A hero's two places for active skills, which his stars open. The first holds his own skill; the player
// chooses the second.
class InitialSkillBar {
  public:
    static constexpr const char* SKILL_BAR_FLAG = "SKILL_BAR";
    static constexpr int32_t LOCKED = -1;
    static constexpr int32_t EMPTY = 0;

    explicit InitialSkillBar(int32_t unlockCount);
    // Reads the stored text, also that of the oldest files, which had one place. Nothing when it makes no
    // sense.
    static std::optional<InitialSkillBar> Parse(const std::string& text);
    std::string ToBinary() const;

    // LOCKED, EMPTY or the skill there. What doesn't exist is locked.
    int32_t operator[](int32_t location) const {
        return IsPlace(location) ? skillIds[size_t(location)] : LOCKED;
    }
    // A locked place stays as it is and says so on the bus.
    void Set(int32_t location, int32_t skillId);

    int32_t TotalCount() const { return int32_t(skillIds.size()); }
    int32_t UnlockCount() const;
    bool CheckLocationUnlock(int32_t location) const { return (*this)[location] >= EMPTY; }
    bool CheckLocationPlaced(int32_t location) const { return (*this)[location] > EMPTY; }
    // Opens so many places and locks the others; what was in those is lost.
    void UnlockSlots(int32_t count);

    friend bool operator==(const InitialSkillBar&, const InitialSkillBar&) = default;

  private:
    InitialSkillBar(int32_t first, int32_t second) : skillIds{first, second} {}
    bool IsPlace(int32_t location) const { return location >= 0 && location < TotalCount(); }

    std::array<int32_t, 2> skillIds;
};

}  // namespace game
