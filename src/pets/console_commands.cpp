#include "console/shell_parser.h"
#include "pets/pet_controller.h"

namespace game {
namespace {

constexpr int32_t ENOUGH_TO_HATCH = 100;

void GiveFragments(const ConsoleArguments& arguments, int32_t count) {
    if (AppState::CurrentUserContext())
        player<PetController>().ObtainFragment(arguments.wholeNumbers.at("id"), count, true);
}

const ConsoleCommand s_pet("pet", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    GiveFragments(arguments, ENOUGH_TO_HATCH);
});
const ConsoleCommand s_fragment("petfragment", {.wholeNumbers = {"id", "count"}},
                                [](const ConsoleArguments& arguments) {
                                    GiveFragments(arguments, arguments.wholeNumbers.at("count"));
                                });

}  // namespace
}  // namespace game
