#include <filesystem>
#include <fstream>

#include "packer/faults.h"
#include "packer/packages.h"
#include "packer/sound/sound_packer.h"
#include "packer/sound/synthesizer.h"
#include "packer/work.h"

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
    Samples samples;
    Play(Instrument{}, *ParseNotes("A4*2 - A5"), 0.5f, 1, samples);
    EXPECT_NEAR(CountRisingCrossings(samples, SAMPLE_RATE), 440, 2);
    EXPECT_EQ(samples[size_t(SAMPLE_RATE * 1.25)], 0) << "the rest isn't silent";
    EXPECT_NEAR(float(samples.size()) / SAMPLE_RATE, 2, 0.02);
}

TEST(SoundPacker, TellsWhatIsWrongInAScore) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "packer_sounds";
    std::filesystem::create_directories(folder / "effects");
    std::ofstream(folder / "instruments.csv") << "instrument,harmonics\nflute,2\n";
    std::ofstream(folder / "effects/Bad.csv")
        << "instrument,volume,notes\nflute,1,C4\ntuba,1,C4\nflute,loud,C4\nflute,1,X4\n";
    Faults faults;
    Packages packages;
    Cache cache(folder / "cache");
    RunAll(PackSounds(folder, "", cache, packages, faults));
    EXPECT_THAT(faults.List(), ElementsAre(EndsWith("Bad.csv:3: there is no instrument \"tuba\""),
                                           EndsWith("Bad.csv:4: volume is no number: \"loud\""),
                                           EndsWith("Bad.csv:5: \"X4\" is no note")));
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace packer
