#include "packer/sound/score.h"

#include "engine/base/text_values.h"
#include "packer/csv_file.h"
#include "packer/faults.h"

namespace packer {
namespace {

constexpr float USUAL_LOUDNESS_OF_MUSIC = -19, USUAL_LOUDNESS_OF_EFFECTS = -16;
constexpr float HARDLY_A_BEAT = 0.001f;  // lengths in thirds of a beat don't add up exactly

SoundLayer ReadLayer(const CsvFile& file, const CsvRow& row, Faults& faults) {
    const auto number = [&](std::string_view column, float fallback) {
        return file.GetNumber(row, column, faults, fallback);
    };
    SoundLayer layer;
    layer.harmonics = std::clamp(int(number("harmonics", 1)), 0, 64);
    layer.players = std::clamp(int(number("players", 1)), 1, 16);
    layer.hollow = std::clamp(number("hollow", 0), 0.0f, 1.0f);
    layer.noise = std::clamp(number("noise", 0), 0.0f, 1.0f);
    const std::pair<const char*, float&> others[] = {
        {"rolloff", layer.rolloff}, {"stretch", layer.stretch}, {"attack", layer.attack},
        {"swell", layer.swell},     {"release", layer.release}, {"decay", layer.decay},
        {"damp", layer.damp},       {"detune", layer.detune},   {"width", layer.width},
        {"vibrato", layer.vibrato}, {"focus", layer.focus},     {"slide", layer.slide},
        {"glide", layer.glide},     {"level", layer.level},     {"shift", layer.shift},
    };
    for (const auto& [column, value] : others) value = number(column, value);
    return layer;
}

// Nothing when the row is wrong, which is told.
std::optional<Voice> ReadVoice(const CsvFile& file, const CsvRow& row, const Instruments& instruments,
                               Faults& faults) {
    const std::string& name = file.Get(row, "instrument");
    const auto instrument = instruments.find(name);
    if (instrument == instruments.end()) {
        faults.Add(file.GetPath(), row.line, fmt::format("there is no instrument \"{}\"", name));
        return std::nullopt;
    }
    engine::Result<std::vector<Note>> notes =
        ParseNotes(file.Get(row, "notes"), file.GetNumber(row, "length", faults, 1));
    if (!notes) {
        faults.Add(file.GetPath(), row.line, notes.GetError().message);
        return std::nullopt;
    }
    return Voice{instrument->second, std::move(*notes), file.GetNumber(row, "volume", faults, 1),
                 file.GetNumber(row, "side", faults)};
}

std::vector<int> ReadParts(const CsvFile& file, const CsvRow& row, Faults& faults) {
    const std::string& text = file.Get(row, "part");
    if (text.empty()) return {1};
    std::vector<int> parts;
    for (const std::string_view number : engine::Split(text, '|')) {
        const std::optional<int> part = engine::ReadNumber<int>(number);
        if (part)
            parts.push_back(*part);
        else
            faults.Add(file.GetPath(), row.line, fmt::format("\"{}\" is no part of a piece", number));
    }
    return parts;
}

// The notes again and again until the part ends.
std::vector<Note> Repeat(const std::vector<Note>& notes, float beats) {
    const float length = LengthInBeats(notes);
    std::vector<Note> repeated;
    for (float start = 0; length > 0 && start < beats - HARDLY_A_BEAT; start += length) {
        for (Note note : notes) {
            note.start += start;
            if (note.start < beats - HARDLY_A_BEAT) repeated.push_back(std::move(note));
        }
    }
    return repeated;
}

void AddPart(std::vector<Voice> voices, Score& score) {
    float beats = 0;
    for (const Voice& voice : voices) beats = std::max(beats, LengthInBeats(voice.notes));
    for (Voice& voice : voices) {
        if (score.isMusic) voice.notes = Repeat(voice.notes, beats);
        for (Note& note : voice.notes) note.start += score.beats;
        score.voices.push_back(std::move(voice));
    }
    score.beats += beats;
}

}  // namespace

Instruments ReadInstruments(const std::filesystem::path& path, Faults& faults) {
    const CsvFile file = CsvFile::Read(path, faults);
    Instruments instruments;
    Instrument* instrument = nullptr;
    for (const CsvRow& row : file.GetRows()) {
        if (const std::string& name = file.Get(row, "instrument"); !name.empty()) {
            if (instruments.contains(name))
                faults.Add(path, row.line, fmt::format("a second instrument \"{}\"", name));
            instrument = &instruments[name];
            instrument->room = file.GetNumber(row, "room", faults, 1);
        }
        if (instrument)
            instrument->layers.push_back(ReadLayer(file, row, faults));
        else
            faults.Add(path, row.line, "the first row has to name its instrument");
    }
    return instruments;
}

Score ReadScore(const CsvFile& file, const Instruments& instruments, Faults& faults) {
    Score score;
    score.isMusic = file.GetPath().parent_path().filename() == "music";
    score.loudness = score.isMusic ? USUAL_LOUDNESS_OF_MUSIC : USUAL_LOUDNESS_OF_EFFECTS;
    std::map<int, std::vector<Voice>> parts;
    for (const CsvRow& row : file.GetRows()) {
        if (const float tempo = file.GetNumber(row, "tempo", faults); tempo > 0)
            score.secondsPerBeat = 60 / tempo;
        score.loudness = file.GetNumber(row, "loudness", faults, score.loudness);
        const std::optional<Voice> voice = ReadVoice(file, row, instruments, faults);
        if (!voice) continue;
        for (const int part : ReadParts(file, row, faults)) parts[part].push_back(*voice);
    }
    for (auto& [number, voices] : parts) AddPart(std::move(voices), score);
    return score;
}

}  // namespace packer
