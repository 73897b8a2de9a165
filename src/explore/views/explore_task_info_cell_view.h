#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "ui/base_view.h"

namespace game {

class CommonButton;
struct ExploreTaskModel;

struct ExploreTaskInfoCellViewModel {
    std::shared_ptr<const ExploreTaskModel> task;  // nothing for an area
    std::string title;
    std::string desc;                                      // of an area
    std::function<void(int32_t exploreId)> exploreAction;  // chooses the heroes
    std::function<void(int32_t exploreId)> receiveAction;  // takes what they have found
};

// Below the map of journeys: what the chosen one brings, how long it takes and the button that begins or ends
// it; or the chosen area, and how to get there.
class ExploreTaskInfoCellView : public BaseView {
  public:
    void UpdateContent(const ExploreTaskInfoCellViewModel& model);
    void OnActivate() override;

  private:
    void ShowRewards();
    void ShowState();
    void ShowButton();
    void OnTimer(int);
    void OnButtonClicked();
    CommonButton* GetButton() const;

    ExploreTaskInfoCellViewModel m_viewModel;
    bool m_isCounting = false;
};

}  // namespace game
