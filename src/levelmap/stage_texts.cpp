#include "levelmap/stage_texts.h"

#include <fmt/format.h>

#include "app/localization_service.h"
#include "app/string_custom_format.h"
#include "heroes/hero_texts.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

std::string GetStarQuestText(int32_t questId) {
    const auto* quest = GetConfig<Torvane::Game::PBStageStarQuestConfig>(questId);
    if (!quest) return "";
    const std::string text =
        LocalizationService::Instance().Get(fmt::format("stage.star.{}", quest->stagestarquesttype()));
    std::string classes;
    for (const auto& entry : Column(quest->starquestparameterc()))
        classes += (classes.empty() ? "" : ", ") + HeroTexts::GetHeroClassName(entry.value());
    return classes.empty() ? StringCustomFormat::CustomFormat(text, quest->starquestparameterb())
                           : StringCustomFormat::CustomFormat(text, classes);
}

}  // namespace game
