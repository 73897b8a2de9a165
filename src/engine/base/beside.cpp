#include "engine/base/beside.h"

#include <SDL_thread.h>

namespace engine {

ThreadEnd::~ThreadEnd() { SDL_TLSCleanup(); }

}  // namespace engine
