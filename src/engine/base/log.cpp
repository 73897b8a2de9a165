#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::mutex s_lock;
LogWriter s_writer;

const char* NameOf(LogKind kind) {
    switch (kind) {
        case LogKind::Info:
            return "info";
        case LogKind::Warning:
            return "warning";
        case LogKind::Error:
            return "error";
    }
    return "";
}

}  // namespace

void Log(LogKind kind, std::string_view text) {
    LogWriter writer;
    {
        const std::lock_guard guard(s_lock);
        writer = s_writer;
    }
    // Called outside the lock, because a writer may log itself.
    if (writer) return writer(kind, text);
    std::fprintf(stderr, "%s: %.*s\n", NameOf(kind), int(text.size()), text.data());
}

LogWriter SetLogWriter(LogWriter writer) {
    const std::lock_guard guard(s_lock);
    return std::exchange(s_writer, std::move(writer));
}

}  // namespace engine
