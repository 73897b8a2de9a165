#pragma once
#include <functional>

#include "ui/collection/collection_view.h"

namespace game {

struct SocialUserModel;

// Lets the player find himself, or his guild, in a list.
void MarkOwn(const engine::Component& row, const char* name, bool isOwn);

// A row that shows a player: his picture, his flag, his name and level. Lists of members and of those who
// want to become one add what they know of him. Who looks at the list finds himself in another colour.
class PlayerRow : public CollectionViewCell {
  public:
    void OnActivate() override;

  protected:
    void ShowPlayer(const SocialUserModel& player, bool isSelected, std::function<void()> clicked);

  private:
    std::function<void()> m_clicked;
};

}  // namespace game
