#include "player/user_context.h"

#include "storage/save_scope.h"

namespace game {

UserContext::~UserContext() { FullSaveScope::Forget(m_userId); }

}  // namespace game
