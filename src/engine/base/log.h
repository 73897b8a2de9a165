#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogKind { Info, Warning, Error };

// The platform log: one line for whoever looks after the running game. Callable from any thread.
// Never put a token, a key or a message body into it.
void Log(LogKind kind, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogKind::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogKind::Warning, text); }
inline void LogError(std::string_view text) { Log(LogKind::Error, text); }

// Sends every line to this writer instead of standard error until it is replaced; an empty one restores that.
// Returns the writer that was there.
using LogWriter = std::function<void(LogKind, std::string_view)>;
LogWriter SetLogWriter(LogWriter writer);

// Listeners hear every line beside the writer, each on the thread that logs. One is a plain function, added
// once at most.
using LogListener = void (*)(LogKind, std::string_view);
void AddLogListener(LogListener listener);
void RemoveLogListener(LogListener listener);

}  // namespace engine
