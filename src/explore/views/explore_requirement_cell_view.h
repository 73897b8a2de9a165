#pragma once
#include <string>
#include <vector>

#include "assets/item_star_icon_with_background_view_model.h"
#include "explore/explore_teams.h"
#include "ui/base_view.h"

namespace game {

// A line with what heroes must have, and how much of it they have.
class ExploreConditionCellView : public BaseView {
  public:
    void UpdateContent(const ExploreConditionCellViewModel& model);
};

struct ExploreRequirementCellViewModel {
    std::string title;
    std::vector<ExploreConditionCellViewModel> condViewModels;
    std::vector<ItemStarIconWithBackgroundViewModel> itemModels;  // dimmed while they aren't earned
};

// What a journey asks for, and what that earns.
class ExploreRequirementCellView : public BaseView {
  public:
    static float GetHeight(const ExploreRequirementCellViewModel& model);
    void UpdateContent(const ExploreRequirementCellViewModel& model);
};

}  // namespace game
