#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "player/currency_price_model.h"
#include "ui/collection/collection_view.h"

namespace game {

// What one row of the settings shows, and what a touch on it does.
struct SettingItemCellViewModel {
    enum class ComponentType {
        Icon = 0,
        Title = 1,
        State_GreenExtra = 2,
        State_PurpleNormal = 3,
        Desc = 4,
        Price = 5,
        Button = 6,          // takes the touch in place of the row
        Content_Button = 7,  // lets the whole row take it, too
    };

    engine::SpriteRef sprite;
    std::string title;
    std::string state;  // a word or two on how things are
    std::string desc;
    CurrencyPriceModel price;
    std::function<void()> buttonEvent;
    std::string buttonDesc;
    std::vector<ComponentType> componentTypes;  // nothing else is shown
    int toRightDis = 0;                         // room that the title leaves at its right

    bool Has(ComponentType type) const;
};

// One row of the settings.
class SettingItemCellView : public CollectionViewCell {
  public:
    void UpdateContents(const SettingItemCellViewModel& row);

  private:
    void ShowPart(SettingItemCellViewModel::ComponentType type, const SettingItemCellViewModel& row);
};

}  // namespace game
