#pragma once
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "ui/base_view.h"

namespace game {

class TextProgressBar;
struct HeroModel;

// A material that the next star takes, and how much of it the player has.
struct HeroMaterialCellViewModel {
    bool empty = false;  // the star takes nothing here
    ItemStarIconWithBackgroundViewModel currencyModel;
    CustomDouble maxCount;
    CustomDouble currentCount;
};

class HeroMaterialCellView : public BaseView {
  public:
    void UpdateContent(const HeroMaterialCellViewModel& model);
};

// At most so many, as there are cells.
std::vector<HeroMaterialCellViewModel> MakeStarMaterials(const HeroModel& hero, size_t limit);

// Fills the bar by how much of a material there is; a full one looks different.
void ShowMaterialBar(TextProgressBar& bar, CustomDouble has, CustomDouble needed, const std::string& text);

}  // namespace game
