#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "player/user_context.h"

namespace game {

class FormationEditViewModel;
struct ExploreTaskModel;
struct HeroModel;

// What a journey can ask of the heroes. The first three sum up over all of them, the others count those who
// reach a threshold.
struct ExploreRequireType {
    static constexpr int32_t POWER_SUM = 1;
    static constexpr int32_t LEVEL_SUM = 2;
    static constexpr int32_t STAR_SUM = 3;
    static constexpr int32_t POWER = 4;
    static constexpr int32_t LEVEL = 5;
    static constexpr int32_t STAR = 6;
};

// One requirement of a journey: what must be reached and, where heroes are counted, by whom.
struct ExploreRequirement {
    int32_t type = 0;  // 0 for none
    int32_t amount = 0;
    int32_t threshold = 0;

    static ExploreRequirement Base(const ExploreTaskModel& task);
    static ExploreRequirement Advanced1(const ExploreTaskModel& task);
    static ExploreRequirement Advanced2(const ExploreTaskModel& task);
    bool CountsHeroes() const { return type >= ExploreRequireType::POWER; }
};

// A requirement as a page shows it, with a tick once it is met.
struct ExploreConditionCellViewModel {
    std::string desc;
    std::string value;
    bool check = false;
};

// Chooses the heroes for a journey and sends them. The more requirements they meet, the more they find.
class ExploreTeams : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Heroes = std::vector<const HeroModel*>;
    using Uuids = std::vector<std::string>;

    static constexpr int TEAM_SIZE = 4;

    // --- how heroes meet a requirement
    static CustomDouble GetExploreRequirementValue(const HeroModel& hero, int32_t type);
    static CustomDouble GetExploreRequirementValue(const Heroes& heroes, const ExploreRequirement& wanted);
    static std::string GetExploreTaskRequirementDesc(const ExploreRequirement& wanted);
    static ExploreConditionCellViewModel GenerateExploreConditionCellViewModel(
        const Heroes& heroes, const ExploreRequirement& wanted);
    // 0 when they don't even meet the first requirement.
    static int32_t GetRewardLevel(const Heroes& heroes, const ExploreTaskModel& task);
    // All that the journey asks for, the first requirement before those that only earn more.
    static std::vector<ExploreConditionCellViewModel> ListConditions(const Heroes& heroes,
                                                                     const ExploreTaskModel& task);

    // --- choosing
    Heroes FindHeroes(const Uuids& uuids) const;
    FormationEditViewModel GetExploreHeroFormationEditViewModel(const Uuids& heroes) const;
    // Heroes who are away, or whose finds still wait, by the rows of their tables.
    std::vector<int32_t> GetUsedHeroConfigIdList() const;
    // The weakest idle heroes who meet as much as possible, so that the strong ones stay free. Nobody when
    // none of them will do.
    Uuids AutoSelectExploreTeam(const ExploreTaskModel& task) const;

    // Sends them off. False when they stay: a toast has said why, or another journey has taken this one's
    // place, and the page is out of date.
    bool SendTeam(int32_t exploreId, const Uuids& heroes);

  private:
    Heroes GetIdleHeroes() const;
};

}  // namespace game
