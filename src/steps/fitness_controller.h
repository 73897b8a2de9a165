#pragma once
#include <optional>
#include <vector>

#include "app/date_time.h"
#include "player/user_context.h"

namespace game {

struct PersonalHealthyDataModel;
struct StepActivity;

// The step history and the player's body: the days that the history shows, and what the pickers of height and
// weight offer.
class FitnessController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Keeps new body data. The first time they also fill in what the last days have burnt.
    void SavePersonalData(const PersonalHealthyDataModel& personal);
    // What a day has burnt with the present body. Days before it was entered keep what they have.
    void UpdateBurnt(StepActivity& day) const;

    // --- the history: all days, the oldest first, and which of them have something to collect
    void RegenStepKeys();
    const std::vector<DateTime>& StepKeys() const { return m_steps; }
    const std::vector<bool>& showRewardBadges() const { return m_showRewardBadge; }
    void FindDateIndex(DateTime date);
    int SelectedIndex() const { return m_selectedIndex; }  // -1 for none

    // --- the pickers: whole numbers, and a decimal beside them
    enum class PickerUnit { CM = 0, FT = 1, KG = 2, LBS = 3 };
    static constexpr int UNIT_OFFSET = 2;  // from the places in the picker of weights to its units

    void SetHeightUnit(PickerUnit unit) { m_heightMode = unit; }
    void SetWeightUnit(PickerUnit unit) { m_weightMode = unit; }
    PickerUnit HUnit() const { return m_heightMode; }
    PickerUnit WUnit() const { return m_weightMode; }

    static std::vector<int> GetPickerData(PickerUnit unit);
    static std::vector<int> GetPickerDecimalData();
    std::vector<int> GetHeightData() const { return GetPickerData(m_heightMode); }
    std::vector<int> GetWeightData() const { return GetPickerData(m_weightMode); }

    // Where a picker stands for these data; in the middle without any, and for what it doesn't offer.
    int GetHeightDataIndex(const PersonalHealthyDataModel* data) const {
        return GetIndex(data, m_heightMode);
    }
    int GetWeightDataIndex(const PersonalHealthyDataModel* data) const {
        return GetIndex(data, m_weightMode);
    }
    int GetHeightDecimalDataIndex(const PersonalHealthyDataModel* data) const {
        return GetDecimalIndex(data, m_heightMode);
    }
    int GetWeightDecimalDataIndex(const PersonalHealthyDataModel* data) const {
        return GetDecimalIndex(data, m_weightMode);
    }

  private:
    static int GetIndex(const PersonalHealthyDataModel* data, PickerUnit unit);
    static int GetDecimalIndex(const PersonalHealthyDataModel* data, PickerUnit unit);

    std::vector<DateTime> m_steps;
    std::vector<bool> m_showRewardBadge;
    int m_selectedIndex = -1;
    PickerUnit m_heightMode = PickerUnit::CM;
    PickerUnit m_weightMode = PickerUnit::KG;
};

}  // namespace game
