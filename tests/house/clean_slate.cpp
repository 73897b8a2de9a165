#include "engine/base/static_state.h"

namespace game {
namespace {

// Each test finds the program as if it had just been started, whatever the one before it has left behind.
class CleanSlate : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { engine::StaticState::ForgetAll(); }
};

[[maybe_unused]] const bool s_isListening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new CleanSlate);
    return true;
}();

}  // namespace
}  // namespace game
