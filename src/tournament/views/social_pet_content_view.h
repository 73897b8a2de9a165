#pragma once
#include <memory>
#include <vector>

#include "ui/base_view.h"

namespace game {

struct PetModel;

// The pets of another player's team, all of them or those of one quality.
class SocialPetContentView : public BaseView {
  public:
    void UpdateContent(std::vector<std::shared_ptr<PetModel>> pets);

  private:
    void ShowQualities();
    void ShowPets();

    std::vector<std::shared_ptr<PetModel>> m_pets;
    int32_t m_selectedQuality = 0;  // 0 for all
};

}  // namespace game
