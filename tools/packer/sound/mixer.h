#pragma once
#include "packer/sound/samples.h"

namespace packer {

// How the sound is heard in a room in which it rings on for so many seconds; without the sound itself.
Stereo HearRoom(const Stereo& sound, float seconds);

// How loud people find the sound, in LUFS, as broadcasters measure it.
float MeasureLoudness(const Stereo& sound);
// The same of its loudest 0.4 seconds.
float MeasureLoudestMoment(const Stereo& sound);

// Turns down the moments that are louder than the limit, softly enough not to be noticed. The sound's end is
// followed by its beginning.
void LimitPeaks(Stereo& sound, float limit);

}  // namespace packer
