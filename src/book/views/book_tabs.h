#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/draw/sprite.h"
#include "ui/base_component.h"

namespace game {

// A tab at the upper edge of the collection book. It stands for a class of heroes or pets.
struct BookTabCellViewModel {
    int index = 0;
    bool selected = false;
    int32_t classID = 0;
    engine::SpriteRef selectedClassBg;
    engine::SpriteRef bg;  // as it looks now
    engine::SpriteRef icon;
    std::function<void(int)> clickedAction;
};

class BookTabCellView : public BaseComponent {
  public:
    void UpdateContent(const BookTabCellViewModel& model);
};

// The tabs of each book, from the first to the last, the first of them chosen.
std::vector<BookTabCellViewModel> ListHeroBookTabs();
std::vector<BookTabCellViewModel> ListGearBookTabs();
std::vector<BookTabCellViewModel> ListPetBookTabs();

}  // namespace game
