#include "home/views/home_map_cloud_animation.h"

#include "engine/scene/component_type.h"

namespace game {

void HomeMapCloudAnimation::Play() {
    if (std::exchange(m_isStarted, true)) return m_tween.Resume();
    engine::Node& cloud = GetNode();
    const float y = cloud.GetLocalPosition().y;
    cloud.SetLocalPosition({beginPositionX, y});
    m_tween = engine::Tween::MoveLocal(cloud, {endPositionX, y}, playSeconds)
                  .With(engine::Ease::Linear)
                  .Loop()
                  .Play();
}

void HomeMapCloudAnimation::Pause() { m_tween.Pause(); }

static const engine::RegisterComponent s_homeMapCloudAnimation =
    engine::ComponentFields<HomeMapCloudAnimation>("HomeMapCloudAnimation")
        .Field("beginPositionX", &HomeMapCloudAnimation::beginPositionX)
        .Field("endPositionX", &HomeMapCloudAnimation::endPositionX)
        .Field("playSeconds", &HomeMapCloudAnimation::playSeconds);

}  // namespace game
