#include "native/sdks.h"

#include "engine/base/static_state.h"

namespace game {

const engine::StaticState s_sdks(engine::StaticState::OfProcess, Sdks::scriptedSocial,
                                 Sdks::scriptedAnalytics, Sdks::scriptedSecondAnalytics, Sdks::scriptedAds,
                                 Sdks::social, Sdks::analytics, Sdks::secondAnalytics, Sdks::ads);

}  // namespace game
