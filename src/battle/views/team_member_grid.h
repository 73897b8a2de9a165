#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "ui/base_view.h"
#include "ui/collection/cell_grid.h"

namespace game {

struct HeroModel;

// A hero or a pet who could join a team.
struct TeamMemberModel {
    std::string id;
    int32_t configId = 0;
    int32_t level = 1, stars = 0;
    engine::SpriteRef icon, frame;
    bool selected = false;  // is in the team that is being changed
    bool isUsed = false;    // is in another team, and can't come
    std::function<void()> clickedAction;
};

TeamMemberModel MakeTeamMember(const HeroModel& hero);

class TeamMemberCellView : public CollectionViewCell {
  public:
    void UpdateContent(const TeamMemberModel& model);
    int32_t GetConfigId() const { return m_configId; }

  private:
    int32_t m_configId = 0;
};

// All whom the player can choose from, four in a row. Lies on the list's own node, whose child "EmptyTip"
// shows when there is nobody.
class TeamMemberGrid : public BaseView {
  public:
    TeamMemberGrid();
    void Show(std::vector<TeamMemberModel> members);

  private:
    std::vector<TeamMemberModel> m_members;
    CellGrid m_cells;
};

}  // namespace game
