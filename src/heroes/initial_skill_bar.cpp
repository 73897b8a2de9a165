#include "heroes/initial_skill_bar.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "app/message_center.h"
#include "engine/base/text_values.h"

namespace game {
namespace {

std::vector<std::string_view> SplitLines(std::string_view text) {
    std::vector<std::string_view> lines;
    for (const std::string_view line : engine::Split(text, '\n')) lines.push_back(engine::Trim(line));
    return lines;
}

std::string RemoveCommas(std::string text) {
    std::erase(text, ',');
    return text;
}

}  // namespace

InitialSkillBar::InitialSkillBar(int32_t unlockCount) : skillIds{LOCKED, LOCKED} { UnlockSlots(unlockCount); }

std::optional<InitialSkillBar> InitialSkillBar::Parse(const std::string& text) {
    if (text.find(SKILL_BAR_FLAG) == std::string::npos) {
        const auto only = engine::ReadNumber<int32_t>(engine::Trim(RemoveCommas(text)));
        return only ? std::optional(InitialSkillBar(*only, LOCKED)) : std::nullopt;
    }
    const std::vector<std::string_view> lines = SplitLines(text);
    if (lines.size() < 3) return std::nullopt;
    const auto first = engine::ReadNumber<int32_t>(lines[1]), second = engine::ReadNumber<int32_t>(lines[2]);
    return first && second ? std::optional(InitialSkillBar(*first, *second)) : std::nullopt;
}

std::string InitialSkillBar::ToBinary() const {
    return fmt::format("{}\n{}\n{}\n", SKILL_BAR_FLAG, skillIds[0], skillIds[1]);
}

void InitialSkillBar::Set(int32_t location, int32_t skillId) {
    if (CheckLocationUnlock(location))
        skillIds[size_t(location)] = skillId;
    else
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Skill_InitalSkill_SlotLocked, this));
}

int32_t InitialSkillBar::UnlockCount() const {
    return int32_t(std::ranges::count_if(skillIds, [](int32_t id) { return id >= EMPTY; }));
}

void InitialSkillBar::UnlockSlots(int32_t count) {
    for (int32_t i = 0; i < TotalCount(); ++i) {
        int32_t& id = skillIds[size_t(i)];
        id = i < count ? std::max(id, EMPTY) : LOCKED;
    }
}

}  // namespace game
