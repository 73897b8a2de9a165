#pragma once
#include <functional>

#include "engine/scene/routine.h"
#include "ui/base_page.h"

namespace game {

// On a computer nobody sends films: this page takes their place for some seconds. Whoever closes it before
// its time is up has watched nothing.
class FilmPage : public BaseClosablePage {
  public:
    static void Open(std::function<void(bool isWatchedToTheEnd)> onClosed);

    std::string GetPagePath() const override;
    void OnStart() override;
    void OnDestroyed() override;

  private:
    engine::Routine Play();

    std::function<void(bool)> m_onClosed;
    bool m_isWatched = false;
};

}  // namespace game
