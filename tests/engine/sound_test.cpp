#include <SDL_mixer.h>

#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

#include "engine/base/log.h"
#include "engine/files/whole_file.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/speaker.h"
#include "tests/own_folder.h"

namespace engine {
namespace {

// A hum in the plainest format; its height is 128 at most.
ClipRef MakeClip(double seconds, int height = 28) {
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> (8 * i));
        return text;
    };
    std::string samples;
    for (int i = 0; i < int(seconds * 8000); ++i) samples += char(i % 40 < 20 ? 128 - height : 127 + height);
    return std::make_shared<SoundClip>(
        "hum", "RIFF" + number(36 + uint32_t(samples.size()), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
                   number(1, 2) + number(8000, 4) + number(8000, 4) + number(1, 2) + number(8, 2) + "data" +
                   number(uint32_t(samples.size()), 4) + samples);
}

class SoundTest : public testing::Test {
  protected:
    AudioSource* MakeSource(bool isLooping = false) {
        auto* source = Node::Create("sound")->Add<AudioSource>();
        source->SetLooping(isLooping);
        return source;
    }
    Engine engine;
};

TEST_F(SoundTest, ASilentSourceBehavesLikeAnyOther) {
    AudioSource* source = MakeSource(true);
    source->Play();
    EXPECT_FALSE(source->IsPlaying()) << "there is no clip";
    source->SetClip(MakeClip(0.1));
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    source->SetVolume(1.5f);
    EXPECT_EQ(source->GetVolume(), 1);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    source->Resume();
    EXPECT_TRUE(source->IsPlaying());
    source->SetClip(nullptr);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, SoundsEndAndMusicGoesOn) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(Speaker::Open());
    const auto play = [this](double seconds, bool isLooping = false) {
        AudioSource* source = MakeSource(isLooping);
        source->SetClip(MakeClip(seconds));
        source->Play();
        return source;
    };
    AudioSource *music = play(0.05, true), *first = play(10), *second = play(10), *tick = play(0.05);
    EXPECT_TRUE(first->IsPlaying() && second->IsPlaying());
    first->Stop();
    EXPECT_TRUE(second->IsPlaying()) << "another one's sound";
    for (int i = 0; i < 2000 && tick->IsPlaying(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(tick->IsPlaying());
    EXPECT_TRUE(music->IsPlaying());

    play(0.05, true);
    music->SetVolume(0);
    EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME) << "music that isn't heard any more fades out";
    music->Pause();
    EXPECT_FALSE(Mix_PausedMusic());
    music->Resume();

    int faults = 0;
    const LogWriter writer = SetLogWriter([&faults](LogKind, std::string_view) { ++faults; });
    second->SetClip(std::make_shared<SoundClip>("damaged", "no sound at all"));
    second->Play();
    SetLogWriter(writer);
    EXPECT_EQ(faults, 1);
    Speaker::Close();
    EXPECT_TRUE(music->IsPlaying());
}

// Writes what the speaker gets to a file, and looks at it.
TEST_F(SoundTest, LoudSoundsTogetherStayWithinWhatASpeakerCanGive) {
    const OwnFolder own;
    const std::filesystem::path file = own.path / "speaker.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    ASSERT_TRUE(Speaker::Open());
    std::vector<AudioSource*> sources = {MakeSource(true), MakeSource(), MakeSource(), MakeSource()};
    for (AudioSource* source : sources) source->SetClip(MakeClip(0.5, 100));
    for (AudioSource* source : sources) source->Play();
    for (int i = 0; i < 400 && sources.back()->IsPlaying(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    Speaker::Close();

    const Result<std::string> written = ReadFile(file);
    ASSERT_TRUE(written);
    std::vector<float> samples(written->size() / sizeof(float));
    std::memcpy(samples.data(), written->data(), samples.size() * sizeof(float));
    ASSERT_FALSE(samples.empty());
    const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
    EXPECT_GT(*highest, 0.9) << "too soft";
    EXPECT_LT(*highest, 1);
    EXPECT_GT(*lowest, -1);
}

}  // namespace
}  // namespace engine
