#pragma once
#include <memory>

#include "ui/base_view.h"

namespace game {

struct PetModel;

// One of the four tabs of a pet's page. The page tells the chosen one its pet: when it is chosen, when
// another pet follows, and whenever it has changed. The pet stands on the tab's "scene/stage".
class PetTabView : public BaseView {
  public:
    // The player sees the tab now, so red dots that called him here may go.
    void UpdateContent(std::shared_ptr<PetModel> pet, bool refreshBadge);

  protected:
    // Draws everything anew.
    virtual void ShowPet(PetModel& pet) = 0;
    virtual void SeeNews(PetModel&) {}

    // Nothing before the first one.
    const std::shared_ptr<PetModel>& pet() const { return m_petModel; }

  private:
    std::shared_ptr<PetModel> m_petModel;
};

}  // namespace game
