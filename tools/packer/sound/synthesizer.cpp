#include "packer/sound/synthesizer.h"

#include <complex>
#include <numbers>
#include <random>
#include <sstream>

#include "engine/base/text_values.h"

namespace packer {
namespace {

using engine::Error;
using engine::Result;

constexpr float TURN = 2 * std::numbers::pi_v<float>;

// "F#4" in hertz; A4 is 440.
std::optional<float> ParsePitch(std::string_view name) {
    constexpr std::string_view LETTERS = "C D EF G A B";  // each at its number of semitones above C
    const size_t semitone = name.empty() ? std::string_view::npos : LETTERS.find(name[0]);
    if (semitone == std::string_view::npos || name[0] == ' ') return std::nullopt;
    name.remove_prefix(1);
    int shift = 0;
    if (name.starts_with('#') || name.starts_with('b')) {
        shift = name[0] == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    if (name.size() != 1 || name[0] < '0' || name[0] > '8') return std::nullopt;
    const int fromA4 = int(semitone) + shift + 12 * (name[0] - '4') - 9;
    return 440 * std::exp2(float(fromA4) / 12);
}

float FromCents(float cents) { return std::exp2(cents / 1200); }

// One tone of a note: turns steadily and fades. Turning a pointer is far quicker than asking for each sine.
void AddTone(const Instrument& instrument, float frequency, float strength, float decay, size_t length,
             std::span<float> samples) {
    std::complex<float> pointer(0, strength);
    std::complex<float> step = std::polar(1.0f, TURN * frequency / SAMPLE_RATE);
    const float fade = decay > 0 ? std::exp(-1 / (decay * SAMPLE_RATE)) : 1;
    const bool isBent = instrument.vibrato > 0 || instrument.slide != 0;
    constexpr size_t BEND_EVERY = 64;
    for (size_t i = 0; i < length; ++i) {
        if (isBent && i % BEND_EVERY == 0) {
            const float time = float(i) / SAMPLE_RATE;
            const float wave = instrument.vibrato * std::min(time * 3, 1.0f) * std::sin(TURN * 5.2f * time);
            const float bend = FromCents(wave + 100 * instrument.slide * std::exp(-time * 45));
            step = std::polar(1.0f, TURN * frequency * bend / SAMPLE_RATE);
        }
        samples[i] += pointer.real();
        pointer *= step * fade;
    }
}

void AddNoise(const Instrument& instrument, float frequency, float strength, size_t length,
              std::span<float> samples) {
    std::minstd_rand chance(uint32_t(frequency * 100));
    // The note's height says how bright the hiss is.
    const float openness = std::clamp(frequency / 4000, 0.02f, 1.0f);
    const float fade = instrument.decay > 0 ? std::exp(-1 / (instrument.decay * SAMPLE_RATE)) : 1;
    float low = 0;
    for (size_t i = 0; i < length; ++i) {
        const float hiss = float(chance() % 65536) / 32768 - 1;
        low += (hiss - low) * openness;
        samples[i] += low * strength;
        strength *= fade;
    }
}

void PlayPitch(const Instrument& instrument, float pitch, float seconds, float volume,
               std::span<float> samples) {
    const size_t length = samples.size();
    Samples note(length);
    float sum = 0;
    for (int k = 1; k <= instrument.harmonics; ++k) sum += std::pow(float(k), -instrument.rolloff);
    for (int k = 1; k <= instrument.harmonics; ++k) {
        const float frequency = pitch * std::pow(float(k), 1 + instrument.stretch);
        if (frequency > SAMPLE_RATE * 0.45f) break;
        const float strength = (1 - instrument.noise) * std::pow(float(k), -instrument.rolloff) / sum;
        const float decay = instrument.decay / std::pow(float(k), instrument.damp);
        if (instrument.detune <= 0) {
            AddTone(instrument, frequency, strength, decay, length, note);
            continue;
        }
        AddTone(instrument, frequency * FromCents(instrument.detune / 2), strength / 2, decay, length, note);
        AddTone(instrument, frequency * FromCents(-instrument.detune / 2), strength / 2, decay, length, note);
    }
    if (instrument.noise > 0) AddNoise(instrument, pitch, instrument.noise, length, note);

    const float attack = std::max(instrument.attack, 0.002f), release = std::max(instrument.release, 0.01f);
    for (size_t i = 0; i < length; ++i) {
        const float time = float(i) / SAMPLE_RATE;
        const float opening = std::min(time / attack, 1.0f);
        const float closing = std::clamp(1 - (time - seconds) / release, 0.0f, 1.0f);
        samples[i] += note[i] * volume * opening * closing * closing;
    }
}

}  // namespace

Result<std::vector<Note>> ParseNotes(std::string_view text) {
    std::vector<Note> notes;
    float beat = 0;
    std::istringstream stream{std::string(text)};
    for (std::string word; stream >> word;) {
        if (word == "|") continue;
        Note note{{}, beat, 1};
        const size_t star = word.find('*');
        if (star != std::string::npos)
            note.beats = engine::ReadNumber<float>(std::string_view(word).substr(star + 1)).value_or(0);
        if (note.beats <= 0) return Error{fmt::format("\"{}\" has no length", word)};
        std::istringstream chord(word.substr(0, star));
        for (std::string name; std::getline(chord, name, '+');) {
            if (name == "-") continue;
            const auto pitch = ParsePitch(name);
            if (!pitch) return Error{fmt::format("\"{}\" is no note", name)};
            note.pitches.push_back(*pitch);
        }
        beat += note.beats;
        notes.push_back(std::move(note));
    }
    return notes;
}

float LengthInBeats(const std::vector<Note>& notes) {
    return notes.empty() ? 0 : notes.back().start + notes.back().beats;
}

void Play(const Instrument& instrument, const std::vector<Note>& notes, float secondsPerBeat, float volume,
          Samples& samples) {
    for (const Note& note : notes) {
        const float seconds = note.beats * secondsPerBeat;
        const size_t start = size_t(note.start * secondsPerBeat * SAMPLE_RATE);
        const size_t length = size_t((seconds + std::max(instrument.release, 0.01f)) * SAMPLE_RATE);
        if (samples.size() < start + length) samples.resize(start + length);
        for (const float pitch : note.pitches)
            PlayPitch(instrument, pitch, seconds, volume, std::span(samples).subspan(start, length));
    }
}

// Echoes of different lengths, each softer than the one before, blend into the sound of a room.
void AddReverb(Samples& samples, float share) {
    if (share <= 0) return;
    samples.resize(samples.size() + SAMPLE_RATE);
    Samples wet(samples.size());
    for (const size_t delay : {1687, 1601, 2053, 2251}) {
        Samples line(delay);
        float soft = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            float& echo = line[i % delay];
            wet[i] += echo / 4;
            soft += (echo - soft) * 0.6f;  // walls swallow the high tones first
            echo = samples[i] + soft * 0.78f;
        }
    }
    for (const size_t delay : {347, 113}) {
        Samples line(delay);
        for (size_t i = 0; i < wet.size(); ++i) {
            float& kept = line[i % delay];
            const float out = kept - 0.6f * wet[i];
            kept = wet[i] + 0.6f * out;
            wet[i] = out;
        }
    }
    for (size_t i = 0; i < samples.size(); ++i) samples[i] += wet[i] * share;
}

}  // namespace packer
