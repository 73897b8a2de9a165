#pragma once

namespace game {

class FigureStage;
struct HeroModel;

// Lets a hero stand on a stage, in what he wears and with his stars. Changes nothing without a stage.
void ShowHeroOnStage(FigureStage* stage, const HeroModel& hero);

}  // namespace game
