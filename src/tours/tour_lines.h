#pragma once
#include <string>

#include "engine/base/result.h"

namespace game {

class PlayedGame;

// Takes the first word off a tour's line; one with blanks stands in quotation marks.
std::string TakeWord(std::string& line);

// Does what a line of a tour says. The error tells what stood in its way.
engine::Result<void> PlayTourLine(PlayedGame& game, const std::string& line);

}  // namespace game
