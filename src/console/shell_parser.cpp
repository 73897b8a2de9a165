#include "console/shell_parser.h"

#include <charconv>

#include "app/app_context.h"
#include "engine/base/log.h"
#include "native/desktop_phone.h"

namespace game {
namespace {

struct Command {
    std::vector<std::string> texts;
    std::vector<std::string> numbers;
    ConsoleCommand::Handler handler;
};

std::map<std::string, Command>& GetCommands() {
    static std::map<std::string, Command> s_commands;
    return s_commands;
}

std::string TrimAndLower(const std::string& line) {
    const size_t start = line.find_first_not_of(" \t\r\n"), end = line.find_last_not_of(" \t\r\n");
    std::string text = start == std::string::npos ? "" : line.substr(start, end - start + 1);
    for (char& letter : text) letter = char(std::tolower(uint8_t(letter)));
    return text;
}

std::vector<std::string> SplitAtBlanks(const std::string& line) {
    std::vector<std::string> tokens{""};
    for (const char letter : line) {
        if (letter == ' ')
            tokens.emplace_back();
        else
            tokens.back() += letter;
    }
    return tokens;
}

// "-id:3" is id and 3. Nothing for a token that isn't an argument.
std::optional<std::pair<std::string, std::string>> ReadArgument(const std::string& token) {
    if (!token.starts_with('-')) return {};
    const size_t colon = token.find(':');
    if (colon == std::string::npos) return std::pair(token.substr(1), std::string());
    return std::pair(token.substr(1, colon - 1),
                     token.substr(colon + 1, token.find(':', colon + 1) - colon - 1));
}

std::optional<double> ReadNumber(const std::string& text) {
    if (text.empty()) return 0;
    double number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

// What is wrong with the arguments; empty when nothing is.
std::string FindFault(const Command& command, ConsoleArguments& arguments) {
    for (const std::string& key : command.texts)
        if (!arguments.texts.contains(key)) return "no -" + key;
    for (const std::string& key : command.numbers) {
        const auto text = arguments.texts.find(key);
        const auto number = text == arguments.texts.end() ? std::nullopt : ReadNumber(text->second);
        if (!number) return "no number after -" + key;
        arguments.numbers[key] = *number;
    }
    return "";
}

}  // namespace

ConsoleCommand::ConsoleCommand(std::string name, std::vector<std::string> texts,
                               std::vector<std::string> numbers, Handler handler) {
    GetCommands()[std::move(name)] = {std::move(texts), std::move(numbers), std::move(handler)};
}

void ShellParser::Run(const std::string& line) {
    const std::string text = TrimAndLower(line);
    if (text.empty()) return;
    const std::vector<std::string> tokens = SplitAtBlanks(text);
    ConsoleArguments arguments;
    for (size_t i = 1; i < tokens.size(); ++i) {
        const auto argument = ReadArgument(tokens[i]);
        if (!argument) return engine::LogError("cmd format error , " + text);
        arguments.texts[argument->first] = argument->second;
    }
    const auto command = GetCommands().find(tokens[0]);
    if (command == GetCommands().end()) return;
    if (const std::string fault = FindFault(command->second, arguments); !fault.empty())
        return engine::LogError(fmt::format("{}: {}", tokens[0], fault));
    command->second.handler(arguments);
}

static const ConsoleCommand s_restart("restart", {}, {},
                                      [](const ConsoleArguments&) { AppContext::RelaunchApp(); });
static const ConsoleCommand s_walk("walk", {}, {"c"}, [](const ConsoleArguments& arguments) {
    DesktopPhone::Current().Walk(int64_t(arguments.numbers.at("c")));
});

}  // namespace game
