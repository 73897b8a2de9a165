#include "packer/work.h"
#include "tests/packed_content.h"

namespace game {
namespace {

class CurrencyContent : public PackedContent {};

// Whoever adds a currency finds out here what it still needs.
TEST_F(CurrencyContent, EveryCurrencyWithAnIconHasAName) {
    const std::string icons = packer::ReadWhole("content/art/ab_startup/currency_sheets.csv");
    const auto has = [&](const std::string& text) { return icons.find(text) != std::string::npos; };
    int32_t id = 1;
    for (; has(fmt::format("\ncurrency_icon_{},", id)); ++id)
        if (has(fmt::format("model currency_icon_{}\n", id))) ExpectText(fmt::format("currency_name_{}", id));
    EXPECT_GT(id, 41);
}

}  // namespace
}  // namespace game
