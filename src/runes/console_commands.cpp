#include "console/shell_parser.h"
#include "runes/rune_controller.h"

namespace game {
namespace {

const ConsoleCommand s_rune("rune", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    if (AppState::CurrentUserContext()) player<RuneController>().ObtainRune(arguments.wholeNumbers.at("id"));
});

}  // namespace
}  // namespace game
