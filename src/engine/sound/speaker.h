#pragma once

namespace engine {

// The phone's sound. Closed until a window opens it: then everything that plays does so in silence, as in
// tests and on computers without sound.
class Speaker {
  public:
    // False when there is no sound to be had, which is logged.
    static bool Open();
    static void Close();
    static bool IsOpen();
};

}  // namespace engine
