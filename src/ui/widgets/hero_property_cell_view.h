#pragma once
#include <functional>
#include <string>

#include "app/custom_double.h"
#include "ui/base_view.h"

namespace engine {
struct PointerEvent;
}

namespace game {

// One attribute: its icon and its value, and what holding it does.
struct HeroPropertyCellViewModel {
    std::string iconName;
    CustomDouble propertyNum;
    int32_t showType = 1;    // as an amount or a share: see Util::GetAttributeShowString
    std::string owner = {};  // whose value it is; the cell shows by how much that has changed
    std::function<void(engine::PointerEvent&)> pointerDownEvent = {};
    std::function<void(engine::PointerEvent&)> pointerUpEvent = {};
};

// Shown in rows: ShowCells<HeroPropertyCellView>(row, "HeroPropertyCellView", models).
class HeroPropertyCellView : public BaseView {
  public:
    void UpdateContent(const HeroPropertyCellViewModel& viewModel);

    void OnActivate() override;

  private:
    HeroPropertyCellViewModel m_viewModel;
};

// An attribute whose name and meaning are told while it is held.
HeroPropertyCellViewModel MakeAttributeCell(std::string iconName, CustomDouble value, int32_t attributeId);

}  // namespace game
