#include "packer/sound/sound_packer.h"

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/sound/mixer.h"
#include "packer/sound/ogg_file.h"
#include "packer/sound/score.h"
#include "packer/work.h"

namespace packer {
namespace {

// Where a sound is heard, and how high it may rise: music and an effect together stay below 1, where the
// speaker would cut them off.
struct Stage {
    float ringsOn;  // seconds
    float roomShare;
    float highestPeak;
};
constexpr Stage HALL = {1.9f, 0.5f, 0.45f};     // for music
constexpr Stage CHAMBER = {0.7f, 0.25f, 0.5f};    // for effects

// All voices together, and the room around them.
Stereo Perform(const Score& score, const Stage& stage) {
    Stereo sound, sentToRoom;
    for (const Voice& voice : score.voices) {
        Stereo played;
        Play(voice.instrument, voice.notes, score.secondsPerBeat, voice.volume, voice.side, played);
        sound.Add(played, 1);
        sentToRoom.Add(played, voice.instrument.room);
    }
    sound.Add(HearRoom(sentToRoom, stage.ringsOn), stage.roomShare);
    return sound;
}

// What rings on after the end of a circle is heard at its beginning.
void CloseCircle(Samples& samples, size_t length) {
    for (size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

// Cuts off the end that nobody hears any more, and fades what is left of it.
void CutSilence(Stereo& sound) {
    constexpr float AUDIBLE = 0.001f;
    constexpr size_t FADE = SAMPLE_RATE / 50;
    const auto isSilentAt = [&sound](size_t i) {
        return std::abs(sound.left[i]) < AUDIBLE && std::abs(sound.right[i]) < AUDIBLE;
    };
    size_t length = sound.GetLength();
    while (length > 1 && isSilentAt(length - 1)) --length;
    sound.Resize(length);
    for (size_t i = 0; i < std::min(FADE, length); ++i) {
        sound.left[length - 1 - i] *= float(i) / FADE;
        sound.right[length - 1 - i] *= float(i) / FADE;
    }
}

// As loud as the score wants it. Taking down the peaks makes it softer again, so that it takes a few turns.
void Level(const Score& score, float highestPeak, Stereo& sound) {
    for (int turn = 0; turn < 4; ++turn) {
        const float heard = score.isMusic ? MeasureLoudness(sound) : MeasureLoudestMoment(sound);
        sound.Amplify(std::pow(10.0f, (score.loudness - heard) / 20));
        LimitPeaks(sound, highestPeak);
    }
}

std::string PlayScore(const Score& score) {
    const Stage& stage = score.isMusic ? HALL : CHAMBER;
    Stereo sound = Perform(score, stage);
    if (score.isMusic) {
        const size_t length = std::max<size_t>(size_t(score.beats * score.secondsPerBeat * SAMPLE_RATE), 1);
        CloseCircle(sound.left, length);
        CloseCircle(sound.right, length);
    }
    Level(score, stage.highestPeak, sound);
    if (!score.isMusic) CutSilence(sound);
    return EncodeOgg(sound.left, sound.right);
}

}  // namespace

std::vector<std::function<void()>> PackSounds(const std::filesystem::path& sounds,
                                              const std::string& synthesizerKey, Cache& cache,
                                              Packages& packages, Faults& faults) {
    const std::filesystem::path instrumentFile = sounds / "instruments.csv";
    const auto instruments = std::make_shared<Instruments>(ReadInstruments(instrumentFile, faults));
    const std::string commonKey = synthesizerKey + ReadWhole(instrumentFile);
    std::vector<std::function<void()>> jobs;
    for (const std::filesystem::path& path : ListFiles(sounds, ".csv")) {
        if (path == instrumentFile) continue;
        jobs.push_back([=, &cache, &packages, &faults] {
            const Score score = ReadScore(CsvFile::Read(path, faults), *instruments, faults);
            if (score.voices.empty()) return faults.Add(path, 1, "a sound needs at least one voice");
            const std::string key = commonKey + path.parent_path().filename().string() + ReadWhole(path);
            packages.Add(fmt::format("ab_audio/{}.ogg", path.stem().string()),
                         cache.GetOrMake(key, [&score] { return PlayScore(score); }));
        });
    }
    return jobs;
}

}  // namespace packer
