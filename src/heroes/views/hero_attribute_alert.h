#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "ui/alerts/alert_page_model.h"

namespace game {

struct HeroModel;

// Two attributes side by side; the second may be missing.
struct PropertyLineModel {
    int32_t propertyID1 = 0, propertyID2 = 0;
    std::string name1, name2, value1, value2;
    bool showbg = false;  // every other line lies on a faint stripe
};

struct PropertyContainorModel {
    static constexpr float TITLE_HEIGHT = 54, LINE_HEIGHT = 44;

    std::string title;
    std::vector<PropertyLineModel> lines;

    float GetLinesHeight() const { return LINE_HEIGHT * float(lines.size()); }
    float GetContainorHeight() const { return GetLinesHeight() + TITLE_HEIGHT; }
};

// All that a hero does in battle, in groups: attack, then defence.
struct PropertyComModel : BaseAlertComModel {
    std::vector<PropertyContainorModel> containors;

    engine::Vec2 GetContentSize() const;
};

std::shared_ptr<PropertyComModel> MakeAttributeGroups(const HeroModel& hero);
void OpenHeroAttributeDetail(const std::string& heroUuid);

}  // namespace game
