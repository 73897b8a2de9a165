#include "console/shell_parser.h"
#include "gear/gear_controller.h"

namespace game {
namespace {

void ObtainGear(const ConsoleArguments& arguments) {
    if (!AppState::CurrentUserContext()) return;
    player<GearController>().ObtainGearModel(arguments.wholeNumbers.at("id"));
    player<GearController>().SaveAllGears();
}

// For whoever wants to see what becomes of the next piece.
void FillBag(const ConsoleArguments& arguments) {
    if (!AppState::CurrentUserContext()) return;
    auto& gears = player<GearController>();
    while (!gears.CheckGearpackFulled() && gears.ObtainGearModel(arguments.wholeNumbers.at("id"))) {
    }
    gears.SaveAllGears();
}

const ConsoleCommand s_fill("fillbag", {.wholeNumbers = {"id"}}, &FillBag);
const ConsoleCommand s_gear("gear", {.wholeNumbers = {"id"}}, &ObtainGear);
const ConsoleCommand s_equip("equip", {.wholeNumbers = {"id"}}, &ObtainGear);

}  // namespace
}  // namespace game
