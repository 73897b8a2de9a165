#include "app/combined_routine.h"

namespace game {

CombinedRoutine::CombinedRoutine(std::vector<Maker> makers) {
    for (Maker& maker : makers) Begin(_iterators.emplace_back(std::move(maker)));
}

void CombinedRoutine::Begin(Inner& inner) {
    inner.run = std::make_unique<engine::RoutineRun>();
    inner.run->Begin(inner.maker());
}

bool CombinedRoutine::Step() {
    for (size_t i = 0; i < _iterators.size();) {
        if (_iterators[i].run->Step()) {
            ++m_current;
            ++i;
        } else {
            // The next one takes its place and has its turn in this same pass.
            _iterators.erase(_iterators.begin() + ptrdiff_t(i));
        }
    }
    return !_iterators.empty();
}

void CombinedRoutine::Reset() {
    for (Inner& inner : _iterators) Begin(inner);
}

void CombinedRoutine::Dispose() {
    m_current = -1;
    _iterators.clear();
}

engine::Routine CombinedRoutine::Run(std::vector<Maker> makers) {
    CombinedRoutine combined(std::move(makers));
    while (combined.Step()) co_await engine::NextFrame();
}

}  // namespace game
