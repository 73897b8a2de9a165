#include <filesystem>
#include <fstream>
#include <numbers>

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/sound/mixer.h"
#include "packer/sound/score.h"
#include "packer/sound/sound_packer.h"
#include "packer/sound/synthesizer.h"
#include "packer/work.h"
#include "tests/own_folder.h"

namespace packer {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::FloatNear;

int CountRisingCrossings(const Samples& samples, size_t length) {
    int count = 0;
    for (size_t i = 1; i < length; ++i) count += samples[i - 1] < 0 && samples[i] >= 0;
    return count;
}

TEST(Synthesizer, ReadsNotesChordsAndRests) {
    const auto notes = ParseNotes("A4 | C4+E4*2 -*0.5 Bb3");
    ASSERT_TRUE(notes);
    ASSERT_EQ(notes->size(), 4u);
    EXPECT_THAT((*notes)[0].pitches, ElementsAre(FloatNear(440, 0.01f)));
    EXPECT_THAT((*notes)[1].pitches, ElementsAre(FloatNear(261.63f, 0.01f), FloatNear(329.63f, 0.01f)));
    EXPECT_TRUE((*notes)[2].pitches.empty());
    EXPECT_EQ((*notes)[3].start, 3.5f);
    EXPECT_EQ(LengthInBeats(*notes), 4.5f);
    for (const char* wrong : {"H4", "C", "C9", "C4*0", "C4*x", " C4 c4"})
        EXPECT_FALSE(ParseNotes(wrong)) << wrong;
}

TEST(Synthesizer, PlaysTheHeightAndLengthThatIsWritten) {
    Stereo sound;
    Play(Instrument{{SoundLayer{}}}, *ParseNotes("A4*2 - A5"), 0.5f, 1, 0, sound);
    const Samples& samples = sound.left;
    EXPECT_NEAR(CountRisingCrossings(samples, SAMPLE_RATE), 440, 2);
    EXPECT_EQ(samples[size_t(SAMPLE_RATE * 1.25)], 0) << "the rest isn't silent";
    EXPECT_NEAR(float(samples.size()) / SAMPLE_RATE, 2, 0.02);
}

TEST(Synthesizer, RepeatsABarAndStressesNotes) {
    const auto notes = ParseNotes("A4! C4*2 | % | E4", 0.5f);
    ASSERT_TRUE(notes);
    ASSERT_EQ(notes->size(), 5u);
    EXPECT_EQ((*notes)[2].pitches, (*notes)[0].pitches);
    EXPECT_EQ((*notes)[2].start, 2.5f);
    EXPECT_GT((*notes)[2].stress, (*notes)[3].stress);
    EXPECT_EQ(LengthInBeats(*notes), 5.5f);
    EXPECT_FALSE(ParseNotes("%"));
}

// By the definition of the scale, a tone of 997 Hz at full height in one channel is -3.01 LUFS.
TEST(Mixer, MeasuresLoudness) {
    Stereo sound;
    sound.Resize(SAMPLE_RATE * 2);
    for (size_t i = 0; i < sound.GetLength(); ++i)
        sound.left[i] = std::sin(2 * std::numbers::pi_v<float> * 997 * float(i) / SAMPLE_RATE);
    EXPECT_NEAR(MeasureLoudness(sound), -3.01, 0.05);
    EXPECT_NEAR(MeasureLoudestMoment(sound), -3.01, 0.05);
}

TEST(Mixer, LimitsPeaksWithoutASeam) {
    Stereo sound;
    sound.Resize(SAMPLE_RATE * 2);
    std::fill(sound.left.begin(), sound.left.end(), 0.4f);
    sound.left.front() = -2;
    LimitPeaks(sound, 0.5f);
    EXPECT_NEAR(sound.left.front(), -0.5, 0.001);
    EXPECT_NEAR(sound.left.back(), 0.1, 0.01) << "the end knows nothing of the beginning that follows it";
    EXPECT_NEAR(sound.left[SAMPLE_RATE], 0.4, 0.001);
}

// Two parts of two beats each; the short voice fills its own part, and nothing rings on past the end.
TEST(Score, PlaysItsPartsOneAfterTheOther) {
    Faults faults;
    const Instruments instruments = {{"flute", {{SoundLayer{}}}}};
    const Score score = ReadScore(CsvFile::Parse("music/Song.csv",
                                                 "part,instrument,tempo,notes\n"
                                                 "1|2,flute,120,A4*2\n"
                                                 "2,flute,,C4\n",
                                                 faults),
                                  instruments, faults);
    EXPECT_TRUE(faults.IsEmpty());
    EXPECT_EQ(score.beats, 4);
    std::vector<float> starts;
    for (const Voice& voice : score.voices)
        for (const Note& note : voice.notes) starts.push_back(note.start);
    EXPECT_THAT(starts, ElementsAre(0, 2, 2, 3));
}

TEST(SoundPacker, TellsWhatIsWrongInAScore) {
    const OwnFolder own;
    const std::filesystem::path folder = own.path;
    std::filesystem::create_directories(folder / "effects");
    std::ofstream(folder / "instruments.csv") << "instrument,harmonics\nflute,2\n";
    std::ofstream(folder / "effects/Bad.csv") << "instrument,volume,part,notes\nflute,1,,C4\ntuba,1,,"
                                                 "C4\nflute,loud,,C4\nflute,1,,X4\nflute,1,1|b,C4\n";
    Faults faults;
    Packages packages;
    Cache cache(folder / "cache");
    RunAll(PackSounds(folder, "", cache, packages, faults));
    EXPECT_THAT(faults.List(), ElementsAre(EndsWith("Bad.csv:3: there is no instrument \"tuba\""),
                                           EndsWith("Bad.csv:4: volume is no number: \"loud\""),
                                           EndsWith("Bad.csv:5: \"X4\" is no note"),
                                           EndsWith("Bad.csv:6: \"b\" is no part of a piece")));
}

}  // namespace
}  // namespace packer
