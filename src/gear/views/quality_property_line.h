#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "ui/base_view.h"

namespace game {

struct GearModel;

// One value that a piece of gear gives, and how good it is.
struct QualityPropertyLineModel {
    std::string name;
    int32_t propertyId = 0;  // of the hero's attribute
    int32_t quality = 0;
    CustomDouble value;
    bool showBG = false;  // every other line lies on a stripe
    int32_t mixAttribute = 0;
    std::string owner;  // the piece as it is; its changes are told
    int better = 0;     // 1 or -1: gives more or less than the piece that it is compared with
};

// Held on its left half, the line explains the attribute; on its right half, the quality.
class QualityPropertyLine : public BaseView {
  public:
    void UpdateContent(const QualityPropertyLineModel& model);
};

// All values that a piece gives, for ShowCells<QualityPropertyLine>(…).
std::vector<QualityPropertyLineModel> ListValues(const GearModel& gear);
// The same, in the colours of a gain or a loss for whoever wears the other piece now.
std::vector<QualityPropertyLineModel> CompareValues(const GearModel& gear, const GearModel& worn);

}  // namespace game
