#include "console/offline_data_gener.h"

#include "engine/base/device.h"
#include "engine/files/whole_file.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

std::filesystem::path OfflineDataGener::OfflineDataPath() {
    return engine::Device::Current().facts.dataFolder / "offlinedata.txt";
}

engine::Result<void> OfflineDataGener::GenOffLineData() {
    constexpr int LEVELS = 290, STARS = 7, CLASS = 111;
    return engine::WriteFile(OfflineDataPath(), CucluateOffLineData(LEVELS, STARS, CLASS));
}

std::string OfflineDataGener::CucluateOffLineData(int maxLevel, int maxStars, int classId) {
    std::string text;
    const auto* heroClass = GetConfig<PBClassConfig>(classId);
    if (!heroClass) return text;
    for (int star = 1; star <= maxStars; ++star)
        for (int level = 1; level <= maxLevel; ++level) {
            const auto* stars = GetConfig<PBHeroStarLevelCoefficientConfig>(star);
            const auto* levels = GetConfig<PBHeroLevelConfig>(level);
            if (!stars || !levels) continue;
            std::string values;
            for (const auto& entry : Column(heroClass->tableattributeids())) {
                const auto* parameter = GetConfig<PBTableAttributeParameterConfig>(entry.value());
                const auto* attribute =
                    parameter ? GetConfig<PBClassAttributeConfig>(parameter->classattributeparameter())
                              : nullptr;
                if (attribute && parameter->tableattributeformulaid() == 1)
                    values += fmt::format("{},", GetAttributeValueUsingFormula1(*attribute, *stars, *levels));
            }
            text += fmt::format("({},{})[{}]\n", star, level, values);
        }
    return text;
}

double OfflineDataGener::GetAttributeValueUsingFormula1(
    const PBClassAttributeConfig& classAttribute, const PBHeroStarLevelCoefficientConfig& starsAttribute,
    const PBHeroLevelConfig& levelAttribute) {
    const double base = classAttribute.basevalue() * starsAttribute.baseattributestarcoefficient();
    const double grown = classAttribute.incrementvalue() * levelAttribute.herolevel();
    return base + levelAttribute.attributeherolevelcoefficient() * grown *
                      classAttribute.attributecoefficient() * starsAttribute.incrementvaluestarcoefficient();
}

}  // namespace game
