#pragma once
#include <cstdint>
#include <string>

#include "engine/scene/tween.h"
#include "ui/base_view.h"

namespace Torvane::Game {
class PBGlyphConfig;
}

namespace game {

struct RuneModel;

struct RuneNumberPropertyItemCellViewModel {
    int32_t attributeId = 0;
    double value = 0, grown = 0;  // now, and with the experience that it is about to get
};

// One value that a rune gives; held, it explains itself.
class RuneNumberPropertyItemCellView : public BaseView {
  public:
    void UpdateContent(const RuneNumberPropertyItemCellViewModel& model);
};

// All about one rune: its name, how far it is to its next level, and what it does: values, a skill that it
// changes, or nothing but feeding others. Every page that shows a rune places one.
class RuneProfileView : public BaseView {
  public:
    // With the experience that it is about to get.
    void UpdateContent(const RuneModel& rune, int64_t growExp = 0);

  private:
    void ShowExperience(const RuneModel& rune, int64_t growExp);
    void ShowGlow(bool isShown);
    void ShowEffect(const Torvane::Game::PBGlyphConfig& config, const Torvane::Game::PBGlyphConfig& grown);

    engine::TweenHandle m_glow;
};

}  // namespace game
