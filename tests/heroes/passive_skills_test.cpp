#include "heroes/passive_skills.h"

#include <array>

#include "tests/scripted_tables.h"

namespace game {
namespace {

TEST(PassiveSkills, WeighTogether) {
    const ScriptedTables tables{{"PBPassiveSkillConfig", "PassiveSkillID,PassiveSkillWeight\n1,10\n2,25\n"}};
    EXPECT_EQ(Util::GetTotalPowerOfSkills(std::array{1, 0, 2, -1, 99, 1}), 45);
}

}  // namespace
}  // namespace game
