#pragma once
#include <cstdint>
#include <vector>

namespace game {

// Which currencies the bar above a page shows, and what the button beside each one does.
struct CurrencyBarViewModel {
    enum class ButtonType : int32_t { None = 0, Add = 1, Get = 2, Spend = 3 };

    std::vector<int32_t> normalTypes;
    std::vector<ButtonType> normalButtonTypes;  // in the same order
};

}  // namespace game
