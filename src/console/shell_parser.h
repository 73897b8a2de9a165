#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace game {

// The keys that a command must be given, by what follows them.
struct ConsoleKeys {
    std::vector<std::string> texts;
    std::vector<std::string> wholeNumbers;
    std::vector<std::string> fractions;
};

// What a command was given under its keys.
struct ConsoleArguments {
    std::map<std::string, std::string> texts;
    std::map<std::string, int32_t> wholeNumbers;
    std::map<std::string, double> fractions;
};

// Reads a developer's commands, such as "money -a:earn -id:3 -c:1000", and has them done. Capitals make no
// difference.
class ShellParser {
  public:
    static void Run(const std::string& line);
};

// A command, declared once by the feature that it belongs to:
//   static const ConsoleCommand s_hero("hero", {.wholeNumbers = {"id"}}, [](const auto& arguments) { … });
class ConsoleCommand {
  public:
    using Handler = std::function<void(const ConsoleArguments&)>;
    // The handler is only called with all keys given. A number without a value is 0.
    ConsoleCommand(const std::string& name, ConsoleKeys keys, Handler handler);
    ConsoleCommand(const ConsoleCommand&) = delete;
    // A command of the same name that was there before is back.
    ~ConsoleCommand();

  private:
    std::string m_name;
};

}  // namespace game
