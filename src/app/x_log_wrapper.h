#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

#include "engine/base/result.h"

namespace game {

// The phone's own log library, "xlog", loaded when it is first called. Where there is none, every call says
// so.
class XLogWrapper {
  public:
    static engine::Result<void> Open(const std::filesystem::path& mmapPath,
                                     const std::filesystem::path& logDir, uint32_t bufferCapacity);
    static engine::Result<void> LogASync(int32_t lv, int32_t tag, const std::string& msg);
    static engine::Result<void> Close();
};

}  // namespace game
