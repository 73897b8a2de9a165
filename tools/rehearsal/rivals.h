#pragma once
#include <string>

namespace packer {
class CsvFile;
class Faults;
}  // namespace packer

namespace rehearsal {

// Makes the people of the table of rivals: to each a team as a player of his level has it, by the rules of
// the game. They stay right when the game's tables change. The result is an AdminAddBotsRequest.
std::string MakeRivals(const packer::CsvFile& rivals, packer::Faults& faults);

}  // namespace rehearsal
