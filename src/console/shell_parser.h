#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace game {

// What a command was given, as text and, where it is one, as a number.
struct ConsoleArguments {
    std::map<std::string, std::string> texts;
    std::map<std::string, double> numbers;
};

// Reads a developer's commands, such as "money -a:earn -id:3 -c:1000", and has them done. Capitals make no
// difference.
class ShellParser {
  public:
    static void Run(const std::string& line);
};

// A command, declared once by the feature that it belongs to:
//   static const ConsoleCommand s_hero("hero", {}, {"id"}, [](const ConsoleArguments& arguments) { … });
class ConsoleCommand {
  public:
    using Handler = std::function<void(const ConsoleArguments&)>;
    // All texts and numbers must be given; the handler is only called when they are. A number without a value
    // is 0.
    ConsoleCommand(std::string name, std::vector<std::string> texts, std::vector<std::string> numbers,
                   Handler handler);
};

}  // namespace game
