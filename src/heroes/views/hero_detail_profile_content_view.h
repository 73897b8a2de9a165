#pragma once
#include "ui/base_view.h"

namespace game {

struct HeroModel;

// Who a hero's page is about: his face, name, level, class and power.
class HeroDetailProfileContentView : public BaseView {
  public:
    void UpdateContent(const HeroModel& hero);

  private:
    void ShowFace(const HeroModel& hero);
};

}  // namespace game
