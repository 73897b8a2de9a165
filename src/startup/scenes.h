#pragma once

namespace engine {
class Scene;
}

namespace game {

// The two scenes that every start goes through. "_Init" only leads on to "_Main", so that a relaunch leaves
// an empty scene behind before anything new begins.
struct Scenes {
    static constexpr const char* INIT = "_Init";
    static constexpr const char* MAIN = "_Main";

    static void Register(engine::Scene& scene);
};

}  // namespace game
