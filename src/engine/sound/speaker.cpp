#include "engine/sound/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fmt/format.h>

#include "engine/base/log.h"

namespace engine {
namespace {

constexpr int SAMPLES_PER_SECOND = 44'100;
constexpr int CHANNELS = 2;
constexpr int BUFFERED_SAMPLES = 1024;

bool s_isOpen = false;

}  // namespace

bool Speaker::Open() {
    if (s_isOpen) return true;
    s_isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudio(SAMPLES_PER_SECOND, MIX_DEFAULT_FORMAT, CHANNELS, BUFFERED_SAMPLES) == 0;
    if (!s_isOpen) LogWarning(fmt::format("there is no sound: {}", SDL_GetError()));
    return s_isOpen;
}

void Speaker::Close() {
    if (!s_isOpen) return;
    s_isOpen = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Speaker::IsOpen() { return s_isOpen; }

}  // namespace engine
