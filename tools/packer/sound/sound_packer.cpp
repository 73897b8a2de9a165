#include "packer/sound/sound_packer.h"

#include <map>
#include <memory>

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/sound/ogg_file.h"
#include "packer/sound/synthesizer.h"
#include "packer/work.h"

namespace packer {
namespace {

using Instruments = std::map<std::string, Instrument>;

struct Voice {
    Instrument instrument;
    std::vector<Note> notes;
    float volume = 1;
    float side = 0;
};

struct Score {
    std::vector<Voice> voices;
    float secondsPerBeat = 0.5f;
    bool isMusic = false;
};

Instruments ReadInstruments(const std::filesystem::path& path, Faults& faults) {
    const CsvFile file = CsvFile::Read(path, faults);
    file.CheckNames("instrument", faults);
    Instruments instruments;
    for (const CsvRow& row : file.GetRows()) {
        const auto number = [&](std::string_view column, float fallback = 0) {
            return file.GetNumber(row, column, faults, fallback);
        };
        Instrument& instrument = instruments[file.Get(row, "instrument")];
        instrument.harmonics = std::clamp(int(number("harmonics", 1)), 1, 64);
        instrument.rolloff = number("rolloff", 1);
        instrument.stretch = number("stretch");
        instrument.attack = number("attack");
        instrument.release = number("release");
        instrument.decay = number("decay");
        instrument.damp = number("damp");
        instrument.detune = number("detune");
        instrument.vibrato = number("vibrato");
        instrument.noise = std::clamp(number("noise"), 0.0f, 1.0f);
        instrument.slide = number("slide");
    }
    return instruments;
}

Score ReadScore(const CsvFile& file, const Instruments& instruments, Faults& faults) {
    Score score;
    score.isMusic = file.GetPath().parent_path().filename() == "music";
    for (const CsvRow& row : file.GetRows()) {
        if (const float tempo = file.GetNumber(row, "tempo", faults); tempo > 0)
            score.secondsPerBeat = 60 / tempo;
        const auto instrument = instruments.find(file.Get(row, "instrument"));
        if (instrument == instruments.end()) {
            faults.Add(file.GetPath(), row.line,
                       fmt::format("there is no instrument \"{}\"", file.Get(row, "instrument")));
            continue;
        }
        engine::Result<std::vector<Note>> notes = ParseNotes(file.Get(row, "notes"));
        if (notes)
            score.voices.push_back({instrument->second, *notes, file.GetNumber(row, "volume", faults, 1),
                                    file.GetNumber(row, "side", faults)});
        else
            faults.Add(file.GetPath(), row.line, notes.GetError().message);
    }
    return score;
}

// The notes again and again until the piece ends.
std::vector<Note> Repeat(const std::vector<Note>& notes, float beats) {
    const float length = LengthInBeats(notes);
    std::vector<Note> repeated;
    for (float start = 0; length > 0 && start < beats; start += length) {
        for (Note note : notes) {
            note.start += start;
            if (note.start < beats) repeated.push_back(std::move(note));
        }
    }
    return repeated;
}

// What rings on after the end of a circle is heard at its beginning.
void CloseCircle(Samples& samples, size_t length) {
    for (size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

// Cuts off the end that nobody hears any more.
void CutSilence(Samples& samples) {
    constexpr float AUDIBLE = 0.002f;
    while (!samples.empty() && std::abs(samples.back()) < AUDIBLE) samples.pop_back();
}

std::string PlayScore(const Score& score) {
    float beats = 0;
    for (const Voice& voice : score.voices) beats = std::max(beats, LengthInBeats(voice.notes));
    Samples left, right;
    for (const Voice& voice : score.voices) {
        const std::vector<Note> notes = score.isMusic ? Repeat(voice.notes, beats) : voice.notes;
        Samples played;
        Play(voice.instrument, notes, score.secondsPerBeat, voice.volume, played);
        const size_t length = std::max(left.size(), played.size());
        left.resize(length);
        right.resize(length);
        for (size_t i = 0; i < played.size(); ++i) {
            left[i] += played[i] * std::min(1 - voice.side, 1.0f);
            right[i] += played[i] * std::min(1 + voice.side, 1.0f);
        }
    }
    float loudest = 0.001f;
    for (Samples* channel : {&left, &right}) {
        AddReverb(*channel, score.isMusic ? 0.35f : 0.07f);
        if (score.isMusic)
            CloseCircle(*channel, std::max<size_t>(size_t(beats * score.secondsPerBeat * SAMPLE_RATE), 1));
        for (const float sample : *channel) loudest = std::max(loudest, std::abs(sample));
    }
    const float level = (score.isMusic ? 0.6f : 0.8f) / loudest;
    for (Samples* channel : {&left, &right})
        for (float& sample : *channel) sample *= level;
    if (!score.isMusic) {
        CutSilence(left);
        CutSilence(right);
        const size_t length = std::max<size_t>({left.size(), right.size(), 1});
        left.resize(length);
        right.resize(length);
    }
    return EncodeOgg(left, right);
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
