#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/routine.h"

namespace game {

// Runs several routines in lock step until the slowest has ended: the story types a subtitle while its
// picture fades in. Each inner routine goes on by one step at every Step(), whatever it waits for.
class CombinedRoutine {
  public:
    // Routines can't be rewound, so it takes what makes them.
    using Maker = std::function<engine::Routine()>;
    explicit CombinedRoutine(std::vector<Maker> makers);

    // False when all have ended.
    bool Step();
    // How many steps the inner routines have made together; -1 after Dispose().
    int Current() const { return m_current; }
    void Reset();
    void Dispose();

    // The combination as a routine of its own, stepped once a frame.
    static engine::Routine Run(std::vector<Maker> makers);

  private:
    struct Inner {
        Maker maker;
        std::unique_ptr<engine::RoutineRun> run;
    };
    static void Begin(Inner& inner);

    std::vector<Inner> _iterators;
    int m_current = 0;
};

}  // namespace game
