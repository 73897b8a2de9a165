#include <regex>
#include <set>

#include "packer/work.h"
#include "player/currency_type.h"
#include "tests/packed_content.h"

namespace game {
namespace {

class CurrencyContent : public PackedContent {};

// Whoever adds a currency finds out here what it still needs.
TEST_F(CurrencyContent, EveryCurrencyHasItsIconAndTexts) {
    const std::string types = packer::ReadWhole("src/player/currency_type.h");
    const std::string icons = packer::ReadWhole("content/art/ab_startup/currency_sheets.csv");
    const std::regex number(R"(= (\d+),)");
    // The tip of experience has other texts, and nobody is given the last three any more.
    const std::set<int32_t> withoutTip = {CurrencyType::EXP, CurrencyType::PowerGem, CurrencyType::MAGIC_BOX,
                                          CurrencyType::BLEND_CRYSTAL};
    for (std::sregex_iterator found(types.begin(), types.end(), number), end; found != end; ++found) {
        const std::string id = (*found)[1];
        const std::regex icon("\ncurrency_icon_" + id + R"(,\d+,\d+,,(?!model currency_icon_0\b))");
        EXPECT_TRUE(std::regex_search(icons, icon)) << "currency " << id << " has no icon of its own";
        ExpectText("currency_name_" + id);
        if (withoutTip.contains(std::stoi(id))) continue;
        ExpectText("currency.get." + id);
        ExpectText("currency.spend." + id);
    }
}

}  // namespace
}  // namespace game
