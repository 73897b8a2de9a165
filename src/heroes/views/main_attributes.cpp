#include "heroes/views/main_attributes.h"

#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/widgets/hero_property_cell_view.h"

namespace game {

std::vector<HeroPropertyCellViewModel> MakeMainAttributeCells(const HeroModel& hero) {
    using namespace Torvane::Game;
    std::vector<HeroPropertyCellViewModel> cells;
    const auto* heroClass = hero.classConfig();
    if (!heroClass) return cells;
    for (const auto& id : Column(heroClass->maintableattributeids())) {
        const auto* row = GetConfig<PBTableAttributeParameterConfig>(id.value());
        const auto* attribute =
            row ? GetConfig<PBClassAttributeConfig>(row->classattributeparameter()) : nullptr;
        if (!attribute) continue;
        cells.push_back(MakeAttributeCell(row->tableattributeiconname(), hero.Properties.Get(id.value()),
                                          attribute->attributeid()));
        cells.back().owner = hero.id;
    }
    return cells;
}

}  // namespace game
