#include "engine/base/static_state.h"

#include <vector>

namespace engine {
namespace {

struct Entry {
    StaticState::Lifetime lifetime;
    std::function<void()> forget;
};
std::vector<Entry>& Entries() {
    static std::vector<Entry> s_entries;
    return s_entries;
}

}  // namespace

StaticState::StaticState(Lifetime lifetime, std::function<void()> forget) {
    Entries().push_back({lifetime, std::move(forget)});
}

void StaticState::ForgetSession() {
    for (const Entry& entry : Entries())
        if (entry.lifetime == OfSession) entry.forget();
}

void StaticState::ForgetAll() {
    for (const Entry& entry : Entries()) entry.forget();
}

}  // namespace engine
