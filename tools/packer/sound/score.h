#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "packer/sound/synthesizer.h"

namespace packer {

class CsvFile;
class Faults;

// By their names. A row of the table without a name is a further layer of the instrument above it.
using Instruments = std::map<std::string, Instrument>;
Instruments ReadInstruments(const std::filesystem::path& path, Faults& faults);

// An instrument, and what it plays in a piece.
struct Voice {
    Instrument instrument;
    std::vector<Note> notes;
    float volume = 1;  // beside the other voices
    float side = 0;    // -1 left to 1 right
};

// A whole sound as it is written down.
struct Score {
    std::vector<Voice> voices;
    float beats = 0;  // from its beginning to its end
    float secondsPerBeat = 0.5f;
    float loudness = 0;    // in LUFS
    bool isMusic = false;  // which is played in an endless circle
};

// A file is a score: one voice a row, with the columns
//   part        the part of the piece in which it plays, or several, as in 2|4; parts follow one another
//   instrument  a row of instruments.csv, which says how it sounds
//   tempo       beats a minute, on the first row
//   loudness    of the whole, in LUFS, on the first row; -19 for music and -16 for effects where it is missing
//   volume, side, length (of a note that doesn't tell its own, in beats), notes (as ParseNotes reads them)
// In music a short voice begins again until its part ends.
Score ReadScore(const CsvFile& file, const Instruments& instruments, Faults& faults);

}  // namespace packer
