#pragma once
#include <memory>
#include <string>

#include "engine/base/result.h"

struct Mix_Chunk;

namespace engine {

class Bundle;

// A sound as it is packed, in any common format.
class SoundClip {
  public:
    SoundClip(std::string name, std::string bytes) : m_name(std::move(name)), m_bytes(std::move(bytes)) {}

    static Result<std::shared_ptr<const SoundClip>> Load(const Bundle& bundle, std::string_view asset);

    const std::string& GetName() const { return m_name; }
    const std::string& GetBytes() const { return m_bytes; }
    // As the open speaker wants it, decoded once; nothing when the file is damaged, which is logged.
    const Mix_Chunk* GetDecoded() const;

  private:
    std::string m_name;
    std::string m_bytes;
    mutable std::shared_ptr<Mix_Chunk> m_decoded;
    mutable bool m_isDecoded = false;
};

// Clips are shared and never change.
using ClipRef = std::shared_ptr<const SoundClip>;

}  // namespace engine
