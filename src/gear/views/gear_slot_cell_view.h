#pragma once
#include <cstdint>
#include <string>

#include "engine/draw/sprite.h"
#include "ui/collection/collection_view.h"

namespace game {

class GearBar;
struct GearModel;

enum class GearCellViewType { Normal, Lock, Empty };

// What a cell shows: a piece of gear, or a hero's place for one.
struct GearSlotCellModel {
    GearCellViewType type = GearCellViewType::Normal;
    engine::SpriteRef iconPath;
    bool isPartOfSet = false;
    bool isSelected = false;
    bool isEquiped = false;
    bool isNew = false;
    bool isAnyGearCanBeUsed = false;  // in an empty place
    int32_t levels = 0;
    int32_t stars = 0;
    std::string uuid;
    int32_t qualityLevel = 0;
    bool isLock = false;  // it can't be sold
    int32_t configID = 0;

    GearSlotCellModel() = default;
    // A piece, marked when it is one of those that are worn here.
    GearSlotCellModel(const GearModel& gear, const GearBar& worn);
};

// Gear in a grid. Wherever gear is chosen, sold or collected, it looks like this.
class GearSlotCellView : public CollectionViewCell {
  public:
    void UpdateContent(const GearSlotCellModel& model);
    // A touch tells the row.
    void UpdateAsSettingCell(const GearSlotCellModel& model, int rowIndex);

  private:
    void UpdateStars(int stars);
    // A mark that few cells ever need.
    void ShowMark(engine::Ref<engine::Node>& mark, const char* templateName, const char* name, bool isShown);

    engine::Ref<engine::Node> m_warning, m_badge;
};

}  // namespace game
