#include "runes/views/rune_profile_view.h"

#include <algorithm>
#include <vector>

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "player/user_texts.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_model.h"
#include "runes/rune_texts.h"
#include "runes/views/rune_icon.h"
#include "storage/column.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"
#include "ui/tips/held_tip.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr float VALUES_TOP = 162, VALUE_HEIGHT = 52;  // in the profile
constexpr float SIDE = 30, PROFILE_EDGE = 12;         // around the words below the values

}  // namespace

void RuneNumberPropertyItemCellView::UpdateContent(const RuneNumberPropertyItemCellViewModel& model) {
    SetText("name", UserTexts::GetAttributeName(model.attributeId));
    const std::string value = UserTexts::GetPropertyValueString(model.attributeId, model.value),
                      grown = UserTexts::GetPropertyValueString(model.attributeId, model.grown);
    SetText("value", grown == value ? value : fmt::format("<color=#ffffff>{} →</color> {}", value, grown));
    if (auto* button = GetNode().Get<ButtonCom>())
        ShowTipWhileHeld(*button, UserTexts::GetAttributeNameKey(model.attributeId, 0),
                         UserTexts::GetAttributeDescKey(model.attributeId));
}

void RuneProfileView::UpdateContent(const RuneModel& rune, int64_t growExp) {
    const auto* config = rune.config();
    if (!config) return;
    SetText("name", RuneTexts::GetRuneNameWithColor(config->glyphbaseid(), config->glyphquality()));
    SetText("quality", RuneTexts::GetRuneQualityText(config->glyphquality()));
    if (auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("icon")) {
        InitRuneIcon(*icon);
        SetRuneLevelStarIconContent(*config, true, *icon);
    }
    RuneModel grown = rune;
    if (growExp > 0) grown.GainExp(growExp);
    ShowExperience(rune, growExp);
    if (grown.level > rune.level)
        SetText("expSlider/expDesc", fmt::format("{}/{} → {}", rune.growExp, rune.LevelMaxExp(),
                                                 GetText("common.lv", grown.level)));
    ShowEffect(*config, *grown.config());
}

// What it is about to get glows behind what it has.
void RuneProfileView::ShowExperience(const RuneModel& rune, int64_t growExp) {
    const int32_t needed = rune.LevelMaxExp();
    const auto getShare = [needed](int64_t exp) {
        return needed > 0 ? std::clamp(float(exp) / float(needed), 0.0f, 1.0f) : 0.0f;
    };
    if (auto* slider = GetNode().Find<engine::Slider>("expSlider/now"))
        slider->SetValue(getShare(rune.growExp));
    if (auto* slider = GetNode().Find<engine::Slider>("expSlider/plusArea"))
        slider->SetValue(growExp > 0 ? getShare(rune.growExp + growExp) : 0);
    ShowGlow(growExp > 0);
    SetText("expSlider/expDesc",
            rune.ReachedMaxLevel() ? GetText("common.max") : fmt::format("{}/{}", rune.growExp, needed));
}

void RuneProfileView::ShowGlow(bool isShown) {
    constexpr float FAINT = 0.3f, SECONDS = 1;
    if (isShown != m_glow.IsDone()) return;
    m_glow.Stop();
    auto* fill = GetNode().Find<engine::Image>("expSlider/plusArea/Fill");
    if (isShown && fill)
        m_glow = engine::TweenAlpha(*fill, FAINT, SECONDS)
                     .Then(engine::TweenAlpha(*fill, 1, SECONDS))
                     .Loop()
                     .Play();
}

void RuneProfileView::ShowEffect(const Torvane::Game::PBGlyphConfig& config,
                                 const Torvane::Game::PBGlyphConfig& grown) {
    const bool isNumber = RuneModel::CheckRuneNumberType(config),
               isFood = !isNumber && RuneModel::CheckRuneExpType(config);
    ShowPart("numberProperty", isNumber);
    ShowPart("valueDesc", isNumber);
    ShowPart("expDesc", isFood);
    ShowPart("skillProperty", !isNumber && !isFood);
    SetText("skillProperty/skillName", RuneTexts::GetRuneSkillName(config));
    for (const char* part : {"valueDesc", "expDesc", "skillProperty/skillDesc"})
        SetText(part, RuneTexts::GetRuneDesc(config.glyphid()));
    if (auto* icon = GetNode().Find<engine::Image>("skillProperty/icon"))
        icon->SetSprite(SpriteCache::GetSprite(RuneTexts::GetRuneSkillIconName(config)));
    engine::Node* rows = GetNode().Find("numberProperty");
    if (!rows || !isNumber) return;
    std::vector<RuneNumberPropertyItemCellViewModel> values;
    for (const auto& value : config.attributevalue())
        values.push_back({Column(config.attributeid()).Get(value.key()), value.value(),
                          Column(grown.attributevalue()).Get(value.key())});
    ShowCells<RuneNumberPropertyItemCellView>(*rows, "RuneNumberPropertyItemCellView", values);
    if (engine::Node* words = GetNode().Find("valueDesc"))
        words->SetOffsets({SIDE, PROFILE_EDGE}, {-SIDE, -(VALUES_TOP + VALUE_HEIGHT * float(values.size()))});
}

static const engine::RegisterComponent s_runeNumberPropertyItemCellView =
    engine::ComponentFields<RuneNumberPropertyItemCellView>("RuneNumberPropertyItemCellView");
static const engine::RegisterComponent s_runeProfileView =
    engine::ComponentFields<RuneProfileView>("RuneProfileView");

}  // namespace game
