#include "darkrush/dark_rush_texts.h"

#include <fmt/format.h>

#include "app/localization_service.h"
#include "app/string_custom_format.h"
#include "player/user_texts.h"
#include "proto/darkrush_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

std::string GetEffect(int32_t buffId) {
    return LocalizationService::Instance().Get(fmt::format("blackbuff.desc.{}", buffId));
}

}  // namespace

std::string DarkRushTexts::GetBlackBuffDesc(const Torvane::Game::PBBlackBuffConfig& buff) {
    std::string classes, lines;
    for (const auto& classType : Column(buff.blackbuffparametera()))
        classes += (classes.empty() ? "" : ",") + UserTexts::GetClassTypeName(classType.value());
    for (const auto& effect : Column(buff.blackbuffparameterb()))
        lines += StringCustomFormat::CustomFormat(GetEffect(effect.value()), classes) + "\n";
    std::string monsters;
    for (const auto& effect : Column(buff.blackbuffparameterc()))
        monsters += (monsters.empty() ? "" : "\n") + GetEffect(effect.value());
    return lines + monsters;
}

}  // namespace game
