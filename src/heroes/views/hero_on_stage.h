#pragma once
#include <cstdint>

namespace game {

class FigureStage;
struct HeroModel;

// Lets a hero stand on a stage, in what he wears and with his stars. Changes nothing without a stage.
void ShowHeroOnStage(FigureStage* stage, const HeroModel& hero);

// Lets any hero stand there as he first sets out, in the first clothes of his class.
void ShowNewHeroOnStage(FigureStage* stage, int32_t heroId);

}  // namespace game
