#pragma once
#include <functional>

#include "ui/collection/collection_view.h"

namespace game {

struct SocialUserModel;

// A row that shows a player: his picture, his flag, his name and level. Lists of members and of those who
// want to become one add what they know of him.
class PlayerRow : public CollectionViewCell {
  public:
    void OnActivate() override;
    void OnDeactivate() override;

  protected:
    void ShowPlayer(const SocialUserModel& player, bool isSelected, std::function<void()> clicked);

  private:
    std::function<void()> m_clicked;
};

}  // namespace game
