#include "engine/sound/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/sound/limiter.h"

namespace engine {
namespace {

constexpr int SAMPLES_PER_SECOND = 44'100;
constexpr int CHANNELS = 2;
constexpr int BUFFERED_SAMPLES = 1024;
// Only these can hold a sum that is too loud until it has been turned down.
constexpr SDL_AudioFormat SAMPLE_FORMAT = AUDIO_F32SYS;

bool s_isOpen = false;

// Called by the speaker's own thread with all that is about to sound.
void LimitMix(void* limiter, uint8_t* bytes, int size) {
    static_cast<Limiter*>(limiter)->Apply({reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
}

}  // namespace

bool Speaker::Open() {
    if (s_isOpen) return true;
    s_isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudio(SAMPLES_PER_SECOND, SAMPLE_FORMAT, CHANNELS, BUFFERED_SAMPLES) == 0;
    if (!s_isOpen) {
        LogWarning(fmt::format("there is no sound: {}", SDL_GetError()));
        return false;
    }
    static Limiter limiter;
    Mix_SetPostMix(LimitMix, &limiter);
    return true;
}

void Speaker::Close() {
    if (!s_isOpen) return;
    s_isOpen = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Speaker::IsOpen() { return s_isOpen; }

}  // namespace engine
