#pragma once
#include <string_view>
#include <vector>

#include "engine/base/result.h"
#include "packer/sound/samples.h"

namespace packer {

// One layer of an instrument: how its notes sound, from their first moment to their last.
struct SoundLayer {
    int harmonics = 1;    // how many tones make up a note; more sound sharper, 0 leaves only the hiss
    float rolloff = 1;    // how much softer each of them is than the one before
    float hollow = 0;     // how much softer every second one is, as in reeds; up to 1
    float stretch = 0;    // pushes them apart, as in bells
    float attack = 0;     // seconds until a note is at its loudest
    float swell = 0;      // how much later the high tones come in, as in brass and bowed strings
    float release = 0;    // seconds that it rings on after its end
    float decay = 0;      // seconds in which a struck or plucked note fades; 0 when it holds
    float damp = 0;       // how much sooner the high tones fade
    int players = 1;      // how many play each note, none quite like the other
    float detune = 0;     // cents between the highest and the lowest of them
    float width = 0;      // how far apart they stand: 1 from left to right
    float vibrato = 0;    // cents
    float noise = 0;      // share of hiss in place of the tone, as in drums
    float focus = 0;      // 0 for a hiss of all that is below the note, more for a narrower band around it
    float slide = 0;      // semitones from which a note falls to its own height
    float glide = 0.02f;  // seconds that it takes for that
    float level = 1;      // how loud the layer is beside the others
    float shift = 0;      // semitones that it sounds above the note
};

struct Instrument {
    std::vector<SoundLayer> layers;
    float room = 1;  // how much of the room is heard: 0 close by, 1 far away
};

// A note, or several at once, at a time counted in beats. Without pitches it's a rest.
struct Note {
    std::vector<float> pitches;  // in hertz
    float start = 0;
    float beats = 0;
    float stress = 1;
};

// Reads "C4 E4*2 | G4!+B4*0.5 - | %": notes by name and octave, "+" between notes of a chord, "!" after them
// for a stressed one, "*" before the length in beats where it isn't the usual one, "-" for a rest, "%" for
// the bar before once more.
engine::Result<std::vector<Note>> ParseNotes(std::string_view text, float usualBeats = 1);
float LengthInBeats(const std::vector<Note>& notes);

// Adds the notes to the sound, which grows as needed. The side is -1 for left to 1 for right.
void Play(const Instrument& instrument, const std::vector<Note>& notes, float secondsPerBeat, float volume,
          float side, Stereo& sound);

}  // namespace packer
