#pragma once
#include <string>

#include "engine/base/result.h"

namespace engine {

// A few texts that the app remembers by name, in one file of the data folder. For what is needed before any
// database is open.
class Preferences {
  public:
    static std::string Get(const std::string& name, const std::string& fallback = "");
    static void Set(const std::string& name, const std::string& value);
    // Writes the file whole or not at all. A device without a data folder remembers nothing, which is no
    // fault.
    static Result<void> Save();
};

}  // namespace engine
