#pragma once
#include <memory>
#include <vector>

#include "ui/base_view.h"

namespace game {

struct PetModel;
struct PublicTeam;

// The pets of another player's team, all of them or those of one quality. A tap tells about one.
class SocialPetContentView : public BaseView {
  public:
    void UpdateContent(const PublicTeam& team);

  private:
    void ShowQualities();
    void ShowPets();

    std::vector<std::shared_ptr<PetModel>> m_pets;
    std::vector<int32_t> m_relationPets;  // the kinds that count for bands
    int32_t m_selectedQuality = 0;        // 0 for all
};

}  // namespace game
