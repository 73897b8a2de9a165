#include "engine/frame_pace.h"

#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

namespace engine {
namespace {

class FramePaceTest : public testing::Test {
  protected:
    // Plays a second as a window does, and counts its frames.
    int CountFrames() {
        int frames = 0;
        for (const double end = now + 1; now < end - FramePace::QUICK / 2; ++frames) {
            const double begin = now;
            now = pace.GetNextFrame(engine.GetScene(), begin, cost);
            engine.Frame(now - begin);
        }
        return frames;
    }
    Engine engine;
    FramePace pace;
    Node* hand = engine.GetScene().CreateNode("hand");
    double now = 100;
    double cost = 0.0005;  // of a frame
};

TEST_F(FramePaceTest, ShowsAllOfAMovementAndFewerFramesOfWhatOnlySways) {
    CountFrames();
    EXPECT_EQ(CountFrames(), 24) << "nothing moves";
    const TweenHandle beckoning = Tween::Scale(*hand, 1.2f, 0.3f).Loop().Play();
    EXPECT_EQ(CountFrames(), 24) << "a hand that beckons for ever";
    Tween::MoveX(*hand, 300, 1).Play();
    EXPECT_GT(CountFrames(), 55) << "a page that slides in";
    CountFrames();
    EXPECT_EQ(CountFrames(), 24) << "it has come to rest, and still beckons";
    cost = 0.01;
    CountFrames();
    EXPECT_EQ(CountFrames(), 12) << "no graphics card fills the pixels";
    cost = 0.0005;
    CountFrames();
    hand->SetScale(2);
    EXPECT_LE(CountFrames(), 26) << "a clock goes on by a second";
}

}  // namespace
}  // namespace engine
