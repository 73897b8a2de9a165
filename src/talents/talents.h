#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "player/user_context.h"

namespace game {

struct TechGroupModel;
struct TechModel;

// What the player has learned for good, with scrolls that he gets for healthy habits. Talents come in groups,
// and groups in two tiers, ordinary and senior. Of each tier one group is open at a time; when all of its
// talents are learned to the end, the next one opens. What talents change is in talents/talent_effects.h.
class Talents : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // The tiers, as the tables and the stored groups number them.
    static constexpr int32_t ORDINARY = 1, SENIOR = 2;

    // Nothing for a talent that he has never learned.
    std::shared_ptr<TechModel> GetTech(int32_t id) const;
    bool HasTech(int32_t id) const;

    // Opens the first group of the ordinary tier to a new player.
    void CreateFirstGroup();
    // Opens the groups of his newest talents, in case the tables have changed since the last start.
    void HandleTechGroupsConfigChange();

    // Adds levels to a talent, without a price. Opens the next group where that finishes one.
    void EarnTech(int32_t id, int32_t count);
    // Buys the next level; the server has agreed already. A toast says why when nothing comes of it.
    void UpgradeTechModel(int32_t id);
    // What the next level costs; nothing when there is none.
    struct Price {
        int32_t currency;
        double amount;
    };
    static std::optional<Price> GetPrice(const TechModel& talent);
    // Whether he could buy it now.
    bool CanUpgrade(const TechModel& talent) const;
    // Whether he could buy a level of some talent now: the badges of all ways to the talents.
    bool CheckTalentUpgrableState() const;

    // Writes all talents and the open groups, and removes the groups that are no longer open.
    static void SaveTechs(const UserModel& model);

  private:
    std::shared_ptr<TechGroupModel> CreateNextTechGroupModel(int32_t tier) const;
    void UpdateCurrentTechGroups();
    bool IsFinished(const TechGroupModel& group) const;
    void OpenGroupOfNewestTalent(int32_t tier);
    void TellUpgrade(const std::shared_ptr<TechModel>& talent);
};

}  // namespace game
