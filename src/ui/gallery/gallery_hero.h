#pragma once

namespace game {

class FigureStage;

// Lets a warrior in his first clothes stand there.
void ShowGalleryHero(FigureStage& stage);

}  // namespace game
