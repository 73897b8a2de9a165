#include <algorithm>

#include "book/views/book_content_view.h"
#include "book/views/gear_book_item_cell_view.h"
#include "engine/scene/component_type.h"
#include "gear/views/gear_slot_cell_view.h"
#include "proto/book_config.pb.h"
#include "proto/gear_config.pb.h"
#include "storage/config_access.h"
#include "ui/widgets/cell_row.h"

namespace game {

using Torvane::Game::PBGearBookConfig;
using Torvane::Game::PBGearConfig;

// All gear that belongs to no set, sixteen pieces a page. What stands in sets has a book of its own, by
// class.
class GearBookContentView : public BookContentView {
  public:
    GearBookContentView() : BookContentView(16) {}

  protected:
    std::optional<int> ListClass(int32_t classId) override {
        if (classId != 0) {
            TurnBookTo(BookPageType::GearSet);
            return std::nullopt;
        }
        m_gear.clear();
        for (const PBGearBookConfig& page : GetAllConfigs<PBGearBookConfig>())
            if (const auto* gear = page.isgearset() ? nullptr : GetConfig<PBGearConfig>(page.gearbookid()))
                m_gear.push_back(gear);
        std::ranges::sort(m_gear, {}, [](const PBGearConfig* gear) {
            return std::tuple(gear->gearstarlevel(), gear->gearqualitylevel(), gear->gearid());
        });
        return int(m_gear.size());
    }

    void ShowPage() override {
        std::vector<GearSlotCellModel> cells;
        for (const PBGearConfig* gear : GetPage(m_gear)) cells.push_back(MakeGearBookCell(*gear));
        if (engine::Node* grid = GetNode().Find("Content/Grid"))
            ShowCells<GearBookItemCellView>(*grid, "GearBookItemCell", cells);
    }

  private:
    std::vector<const PBGearConfig*> m_gear;
};

static const engine::RegisterComponent s_gearBookContentView =
    engine::ComponentFields<GearBookContentView>("GearBookContentView");

}  // namespace game
