#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {

// Splits the text tables of the localisation into rows and fields. A field may stand in quotation marks and
// then hold line ends and doubled quotation marks; a comma may also stand behind a backslash.
class CsvReader {
  public:
    using Row = std::vector<std::string>;

    static std::vector<Row> ReadCSV(std::string_view text);
    // The line of the text that starts at iStart, which moves on to the next one.
    static Row ParseCSVline(std::string_view line, size_t& iStart);

  private:
    static void AddCSVtoken(Row& list, std::string_view line, size_t iEnd, size_t& iWordStart);
};

}  // namespace game
