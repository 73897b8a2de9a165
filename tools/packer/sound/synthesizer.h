#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

namespace packer {

constexpr int SAMPLE_RATE = 44100;

// One channel of sound; 1 is as loud as it gets.
using Samples = std::vector<float>;

// How a note sounds, from its first moment to its last.
struct Instrument {
    int harmonics = 1;  // how many tones make up a note; more sound sharper
    float rolloff = 1;  // how much softer each of them is than the one before
    float stretch = 0;  // pushes them apart, as in bells
    float attack = 0;   // seconds until a note is at its loudest
    float release = 0;  // seconds that it rings on after its end
    float decay = 0;    // seconds in which a struck or plucked note fades; 0 when it holds
    float damp = 0;     // how much sooner the high tones fade
    float detune = 0;   // cents between two players of the same note
    float vibrato = 0;  // cents
    float noise = 0;    // share of hiss in place of the tone, as in drums
    float slide = 0;    // semitones from which a note falls to its own height
};

// A note, or several at once, at a time counted in beats. Without pitches it's a rest.
struct Note {
    std::vector<float> pitches;  // in hertz
    float start = 0;
    float beats = 0;
};

// Reads "C4 E4*2 G4+B4*0.5 -": notes by name and octave, "+" between notes of a chord, "*" before the length
// in beats, "-" for a rest. Bar lines "|" are for the eye.
engine::Result<std::vector<Note>> ParseNotes(std::string_view text);
float LengthInBeats(const std::vector<Note>& notes);

// Adds the notes to the samples, which grow as needed.
void Play(const Instrument& instrument, const std::vector<Note>& notes, float secondsPerBeat, float volume,
          Samples& samples);

// Puts the sound into a room.
void AddReverb(Samples& samples, float share);

}  // namespace packer
