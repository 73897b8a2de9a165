#include "engine/base/log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace engine {
namespace {

std::mutex s_lock;
LogWriter s_writer;
std::vector<LogListener> s_listeners;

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
    std::vector<LogListener> listeners;
    {
        const std::lock_guard guard(s_lock);
        writer = s_writer;
        listeners = s_listeners;
    }
    // Called outside the lock, because they may log themselves.
    for (const LogListener listener : listeners) listener(kind, text);
    if (writer) return writer(kind, text);
    std::fprintf(stderr, "%s: %.*s\n", NameOf(kind), int(text.size()), text.data());
}

LogWriter SetLogWriter(LogWriter writer) {
    const std::lock_guard guard(s_lock);
    return std::exchange(s_writer, std::move(writer));
}

void AddLogListener(LogListener listener) {
    RemoveLogListener(listener);
    const std::lock_guard guard(s_lock);
    s_listeners.push_back(listener);
}

void RemoveLogListener(LogListener listener) {
    const std::lock_guard guard(s_lock);
    std::erase(s_listeners, listener);
}

}  // namespace engine
