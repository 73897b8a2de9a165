#pragma once
#include <vector>

#include "ui/base_view.h"

namespace game {

struct GuildTicketItemCellViewModel {
    std::vector<int32_t> numberList;  // its digits
    bool luckyNumber = false;         // it has won
    bool isBlank = false;             // the draw went by without it
};

// A lottery ticket: its number, a picture for each digit, and a mark when it has won.
class GuildTicketItemCellView : public BaseView {
  public:
    void UpdateContent(const GuildTicketItemCellViewModel& ticket);

    // Shows one on its own, made when it is first needed.
    static void ShowIn(engine::Node& place, const std::vector<int32_t>& numberList);
};

}  // namespace game
