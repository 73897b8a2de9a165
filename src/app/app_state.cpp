#include "app/app_state.h"

#include "engine/base/static_state.h"
#include "player/user_context.h"

namespace game {
namespace {

std::unique_ptr<UserContext> s_currentUserContext;

const engine::StaticState s_appStateState(engine::StaticState::OfProcess, AppState::runningMode,
                                          AppState::afterApplicationQuit, AppState::IsValidByLoginFlow,
                                          AppState::s_WaitingMemberLoginRequest, AppState::LoginNeedRelaunch,
                                          AppState::IsAnalyticsServiceAvailable);
const engine::StaticState s_session(engine::StaticState::OfSession, AppState::isCurrentUserActive,
                                    AppState::closeMemberLogin);
const engine::StaticState s_player(engine::StaticState::OfProcess,
                                   [] { AppState::SetCurrentUserContext(nullptr); });

}  // namespace

UserContext* AppState::CurrentUserContext() { return s_currentUserContext.get(); }

void AppState::SetCurrentUserContext(std::unique_ptr<UserContext> userContext) {
    // The old one goes after the new one is in place: what ends with it may still ask for the current player.
    std::swap(s_currentUserContext, userContext);
}

}  // namespace game
