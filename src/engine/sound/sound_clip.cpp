#include "engine/sound/sound_clip.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/files/bundle.h"

namespace engine {

Result<ClipRef> SoundClip::Load(const Bundle& bundle, std::string_view asset) {
    Result<std::string> bytes = bundle.Read(asset);
    if (!bytes) return bytes.GetError();
    return std::make_shared<const SoundClip>(std::string(asset), std::move(*bytes));
}

const Mix_Chunk* SoundClip::GetDecoded() const {
    if (!m_isDecoded) {
        m_isDecoded = true;
        m_decoded.reset(Mix_LoadWAV_RW(SDL_RWFromConstMem(m_bytes.data(), int(m_bytes.size())), 1),
                        Mix_FreeChunk);
        if (!m_decoded) LogError(fmt::format("the sound {} is damaged: {}", m_name, Mix_GetError()));
    }
    return m_decoded.get();
}

}  // namespace engine
