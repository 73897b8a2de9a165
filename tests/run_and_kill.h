#pragma once
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/dice.h"

namespace game {

// Lets a process of its own do one thing after the other, and kills it at some moment: before the first is
// done, or in the midst of a later one. However busy the machine is, the moments are spread alike. Close what
// is shared with that process before the call.
//
//   RunAndKill(dice, [&](int n) { BuySomething(n); });     n counts from 0
template <class Work>
void RunAndKill(engine::Dice& dice, Work work) {
    constexpr int MOST_DONE = 12;
    void* const shared =
        mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto* const done = new (shared) std::atomic<int>(0);
    const pid_t child = fork();
    if (child == 0)
        for (;; ++*done) work(done->load());
    const int wanted = dice.Int(0, MOST_DONE);
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (*done < wanted && std::chrono::steady_clock::now() < latest)
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    std::this_thread::sleep_for(std::chrono::microseconds(dice.Int(0, 3000)));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    munmap(shared, sizeof(std::atomic<int>));
}

}  // namespace game
