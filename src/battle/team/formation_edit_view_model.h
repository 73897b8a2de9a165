#pragma once
#include <algorithm>
#include <string>
#include <utility>

#include "battle/battle_type.h"
#include "player/formation.h"

namespace game {

// A team while it is being changed: heroes or pets by their ids, what can be done with each place, and which
// one is selected. It is a copy; whoever shows it puts it back into the player's data.
class FormationEditViewModel {
  public:
    enum class SlotStatus {
        Empty,         // nobody can come here now
        Locked,        // opens with the player's level
        NeedPurchase,  // pets only
        Addable,
        Removable,
    };

    FormationEditViewModel(Formation<std::string> formation, Formation<SlotStatus> slotStatus,
                           BattleType battleType)
        : battleType(battleType), m_formation(std::move(formation)), m_slotStatus(std::move(slotStatus)) {}

    // Of whose battles this is the team; the prices of places go by it.
    const BattleType battleType;

    const Formation<std::string>& GetFormation() const { return m_formation; }
    int GetAllCount() const { return m_formation.Count(); }
    SlotStatus GetSlotStatus(int index) const { return m_slotStatus[index]; }
    // The first one in this state, or -1.
    int FindSlot(SlotStatus status) const {
        const auto found = std::ranges::find(m_slotStatus, status);
        return found == m_slotStatus.end() ? -1 : int(found - m_slotStatus.begin());
    }

    // Nothing happens on a place that isn't open.
    void Set(const std::string& id, int index) { Change(id, index, SlotStatus::Removable); }
    void Clear(int index) { Change({}, index, SlotStatus::Addable); }
    // The player has bought the place, or has grown into it.
    void Open(int index) { m_slotStatus.Set(SlotStatus::Addable, index); }
    void ReplaceAllSlotsStatus(SlotStatus from, SlotStatus to) {
        for (int index = 0; index < m_slotStatus.Capacity(); ++index)
            if (m_slotStatus[index] == from && IsOpen(index)) m_slotStatus[index] = to;
    }

    bool IsSelected(int index) const { return index == m_selected; }
    int GetFirstSelectedSlot() const { return m_selected < 0 ? 0 : m_selected; }
    void SelectSlot(int index) { m_selected = index; }
    void DeSelectAllSlot() { m_selected = -1; }

  private:
    bool IsOpen(int index) const {
        return index >= 0 && index < m_slotStatus.Capacity() && m_slotStatus[index] != SlotStatus::Locked &&
               m_slotStatus[index] != SlotStatus::NeedPurchase;
    }
    void Change(const std::string& id, int index, SlotStatus status) {
        if (!IsOpen(index)) return;
        m_formation[index] = id;
        m_slotStatus[index] = status;
    }

    Formation<std::string> m_formation;
    Formation<SlotStatus> m_slotStatus;
    int m_selected = -1;
};

}  // namespace game
