#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace game {

struct ExploreTaskModel;

struct ExploreTaskCellViewModel {
    std::shared_ptr<const ExploreTaskModel> task;
    bool select = false;
    engine::Vec2 pos;  // on the map
    std::function<void(int32_t exploreId)> clickedAction;
};

// The board of a journey on the map: its rank and, once heroes are away, how long that will be, or a tick
// when they are back.
class ExploreTaskCellView : public BaseView {
  public:
    void UpdateContent(const ExploreTaskCellViewModel& model);
    void OnActivate() override;

  private:
    void ShowState();
    void OnClicked();

    ExploreTaskCellViewModel m_viewModel;
};

}  // namespace game
