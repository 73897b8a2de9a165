#include "console/shell_parser.h"

#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "native/desktop_phone.h"
#include "startup/app_life.h"

namespace game {
namespace {

struct Command {
    ConsoleKeys keys;
    ConsoleCommand::Handler handler;
};

// Of those of one name, the last one counts.
using Commands = std::map<std::string, std::vector<Command>, std::less<>>;

Commands& GetCommands() {
    static Commands s_commands;
    return s_commands;
}

std::string TrimAndLower(const std::string& line) {
    std::string text(engine::Trim(line));
    for (char& letter : text) letter = char(std::tolower(uint8_t(letter)));
    return text;
}

template <class Number>
bool ReadNumber(const std::string& text, Number& number) {
    if (text.empty()) return true;
    const std::optional<Number> read = engine::ReadNumber<Number>(text);
    if (read) number = *read;
    return read.has_value();
}

// The first of the keys that no such number follows; empty when there is none.
template <class Number>
std::string ReadNumbers(const std::vector<std::string>& keys, const std::map<std::string, std::string>& texts,
                        std::map<std::string, Number>& numbers) {
    for (const std::string& key : keys) {
        const auto text = texts.find(key);
        if (text == texts.end() || !ReadNumber(text->second, numbers[key])) return key;
    }
    return "";
}

// What is wrong with the arguments; empty when nothing is.
std::string FindFault(const ConsoleKeys& keys, ConsoleArguments& arguments) {
    for (const std::string& key : keys.texts)
        if (!arguments.texts.contains(key)) return "no -" + key;
    std::string key = ReadNumbers(keys.wholeNumbers, arguments.texts, arguments.wholeNumbers);
    if (!key.empty()) return "no whole number after -" + key;
    key = ReadNumbers(keys.fractions, arguments.texts, arguments.fractions);
    return key.empty() ? "" : "no number after -" + key;
}

}  // namespace

ConsoleCommand::ConsoleCommand(const std::string& name, ConsoleKeys keys, Handler handler) : m_name(name) {
    GetCommands()[name].push_back({std::move(keys), std::move(handler)});
}
ConsoleCommand::~ConsoleCommand() { GetCommands()[m_name].pop_back(); }

void ShellParser::Run(const std::string& line) {
    const std::string text = TrimAndLower(line);
    if (text.empty()) return;
    const std::vector<std::string_view> tokens = engine::Split(text, ' ');
    ConsoleArguments arguments;
    for (size_t i = 1; i < tokens.size(); ++i) {
        if (!tokens[i].starts_with('-')) return engine::LogError("cmd format error , " + text);
        const std::vector<std::string_view> argument = engine::Split(tokens[i].substr(1), ':');  // -id:3
        arguments.texts[std::string(argument[0])] = argument.size() > 1 ? argument[1] : "";
    }
    const auto found = GetCommands().find(tokens[0]);
    if (found == GetCommands().end() || found->second.empty()) return;
    const Command& command = found->second.back();
    if (const std::string fault = FindFault(command.keys, arguments); !fault.empty())
        return engine::LogError(fmt::format("{}: {}", tokens[0], fault));
    command.handler(arguments);
}

static const ConsoleCommand s_restart("restart", {}, [](const ConsoleArguments&) { AppLife::RelaunchApp(); });
static const ConsoleCommand s_walk("walk", {.wholeNumbers = {"c"}}, [](const ConsoleArguments& arguments) {
    DesktopPhone::Current().Walk(arguments.wholeNumbers.at("c"));
});

}  // namespace game
