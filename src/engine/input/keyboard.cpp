#include "engine/input/keyboard.h"

#include <SDL.h>

namespace engine {

void KeyboardInput::SetTextWanted(bool isWanted) {
    if (m_isTextWanted == isWanted) return;
    m_isTextWanted = isWanted;
    if (SDL_WasInit(SDL_INIT_VIDEO)) isWanted ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace engine
