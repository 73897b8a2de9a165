#pragma once
#include <chrono>
#include <thread>

#include "engine/scene/engine.h"

namespace game {

// Runs the game frame by frame until a condition is met, such as that the server has answered. Fails after
// twenty seconds.
template <class Condition>
void RunUntil(Condition isMet, double frameSeconds = 0.001) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isMet() && std::chrono::steady_clock::now() < end) {
        engine::Engine::Current().Frame(frameSeconds);
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_TRUE(isMet()) << "nothing happened for twenty seconds";
}

}  // namespace game
