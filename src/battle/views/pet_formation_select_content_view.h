#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "player/formation.h"
#include "ui/base_view.h"

namespace game {

class Message;

// The player's pets below the places of a team: all of them, or those of one quality. A tap tells about a
// pet; who is taken along there is told as View_Select_Pet_Success.
class PetFormationSelectContentView : public BaseView {
  public:
    // Whoever is in the team is marked.
    void UpdateContent(const Formation<std::string>& team);
    void OnActivate() override;

  private:
    void ShowQualities();
    void ShowPets();
    void OnPetClicked(Message& message);

    int32_t m_selectedQuality = 0;  // all
    std::optional<Formation<std::string>> m_team;
};

}  // namespace game
