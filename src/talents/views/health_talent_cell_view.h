#pragma once
#include <cstdint>
#include <functional>

#include "ui/collection/collection_view.h"

namespace game {

// A talent: its icon, its name, how far it is learned, and a mark while the player can learn more of it.
class HealthTalentCellView : public CollectionViewCell {
  public:
    // As the player has it.
    void UpdateContent(int32_t techId);
    // One of a group that he has finished.
    void ShowFinished(int32_t techId);

    void OnActivate() override;

    // What a touch on it does; where it only shows what another part sells, nothing.
    std::function<void(int32_t techId)> onClick;

  private:
    void Show(int32_t techId, int32_t level, bool canUpgrade);

    int32_t m_techId = 0;
};

}  // namespace game
