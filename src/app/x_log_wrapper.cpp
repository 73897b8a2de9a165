#include "app/x_log_wrapper.h"

#include <dlfcn.h>
#include <fmt/format.h>

namespace game {
namespace {

template <class... Args>
engine::Result<void> Call(const char* entryPoint, Args... args) {
    static void* const s_library = dlopen("libxlog.so", RTLD_NOW);
    void* const function = s_library ? dlsym(s_library, entryPoint) : nullptr;
    if (!function) return engine::Error{fmt::format("this device has no log library with {}", entryPoint)};
    reinterpret_cast<void (*)(Args...)>(function)(args...);
    return {};
}

}  // namespace

engine::Result<void> XLogWrapper::Open(const std::filesystem::path& mmapPath,
                                       const std::filesystem::path& logDir, uint32_t bufferCapacity) {
    return Call("QVM_Open", mmapPath.c_str(), logDir.c_str(), bufferCapacity);
}

engine::Result<void> XLogWrapper::LogASync(int32_t lv, int32_t tag, const std::string& msg) {
    return Call("QVM_LogASync", lv, tag, msg.c_str());
}

engine::Result<void> XLogWrapper::Close() { return Call("QVM_Close"); }

}  // namespace game
