#pragma once
#include <functional>
#include <string>

#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace game {

class ButtonCom;

// What a row of class tabs holds for each of them. Those by which pets are filtered look the same.
struct PVEClassCellViewModel {
    int32_t classTypeId = 0;
    std::string text;
    engine::SpriteRef icon, bg;
    bool selected = false;
    std::function<void()> clickAction;
};

// A square tab that shows only the heroes of one class. Whoever explains it while it is held asks its button.
class PVEClassCellView : public BaseView {
  public:
    void UpdateContent(const PVEClassCellViewModel& model);
    ButtonCom* GetButton() const;
};

// One for each class of heroes, in the table's order; the first stands for all of them. The chosen one shows
// the class's own colour.
std::vector<PVEClassCellViewModel> ListClassTabs(int32_t selectedClassType,
                                                 const std::function<void(int32_t classType)>& onChosen);

}  // namespace game
