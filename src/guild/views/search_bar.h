#pragma once
#include <functional>
#include <string>

#include "ui/base_component.h"

namespace game {

// Looks for a guild or a player by an ID. What it finds takes the place of a whole list, which a cross in the
// field brings back.
class SearchBar : public BaseComponent {
  public:
    std::function<void(const std::string& id)> onSearch;  // also for nothing
    std::function<void()> onCleared;

    void OnActivate() override;

  private:
    void Search();
    void Clear();
    void ShowCross();

    bool m_hasSearched = false;
};

}  // namespace game
