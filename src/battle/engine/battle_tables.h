#pragma once
#include <array>
#include <cstdint>
#include <unordered_map>

namespace Torvane::Game {
class PBActionConfig;
class PBAttributeMapConfig;
class PBBuffTypeConfig;
}  // namespace Torvane::Game

namespace game {

// The rows that the rules look up while they fight. Rows are kept by whoever adds them, longer than the
// battle.
class BattleTables {
  public:
    void Add(const Torvane::Game::PBAttributeMapConfig& row);
    void Add(const Torvane::Game::PBBuffTypeConfig& row);
    void Add(const Torvane::Game::PBActionConfig& row);

    // The attributes in buffs that change an attribute: by an amount, and by a share.
    struct BuffAttributes {
        int32_t amount = 0;
        int32_t share = 0;
        bool isKnown = false;
    };
    // Nothing for an attribute that no buff can change.
    const BuffAttributes* FindBuffAttributes(int32_t attribute) const {
        if (attribute < 0 || attribute >= int32_t(m_buffAttributes.size())) return nullptr;
        const BuffAttributes& found = m_buffAttributes[size_t(attribute)];
        return found.isKnown ? &found : nullptr;
    }
    // How many buffs of a group an actor can hold; none of an unknown group.
    int32_t GetCoexistNumLimit(int32_t buffFirstTypeID) const {
        const auto found = m_coexistLimits.find(buffFirstTypeID);
        return found == m_coexistLimits.end() ? 0 : found->second;
    }
    const Torvane::Game::PBActionConfig* FindAction(int32_t id) const {
        const auto found = m_actions.find(id);
        return found == m_actions.end() ? nullptr : found->second;
    }

  private:
    std::array<BuffAttributes, 300> m_buffAttributes;  // by AttribteTableType
    std::unordered_map<int32_t, int32_t> m_coexistLimits;
    std::unordered_map<int32_t, const Torvane::Game::PBActionConfig*> m_actions;
};

}  // namespace game
