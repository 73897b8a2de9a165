#pragma once
#include "app/custom_double.h"
#include "ui/base_view.h"

namespace game {

struct HomeMapProcessStepCellViewModel {
    bool active = false;    // there is a phase in this place
    bool enable = false;    // today's steps reach it
    bool complete = false;  // and its chest was opened today
    CustomDouble stepValue;
    int order = 0;
};

// One mark of the tower's bar: how many steps open the next chest, and whether it was opened already.
class HomeMapProcessStepCellView : public BaseView {
  public:
    void UpdateContent(const HomeMapProcessStepCellViewModel& viewModel);
};

}  // namespace game
