#pragma once
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace Torvane::Game {
class PBCurrencyPriceModel;
}

namespace game {

// A price, a cost or a reward: amounts by currency id. A currency that is listed with 0 is still listed.
class CurrencyPriceModel {
  public:
    using Amounts = OrderedMap<int32_t, CustomDouble>;

    CurrencyPriceModel() = default;
    explicit CurrencyPriceModel(Amounts amounts) : m_amounts(std::move(amounts)) {}
    // Energy and gems; both are listed, also with 0. Rubies are no more: their amount is ignored.
    CurrencyPriceModel(CustomDouble energy, CustomDouble ruby, CustomDouble purpleGem);

    explicit CurrencyPriceModel(const Torvane::Game::PBCurrencyPriceModel& pb);

    // 0 for a currency that isn't listed.
    CustomDouble operator[](int32_t type) const;
    void Set(int32_t type, CustomDouble amount) { m_amounts[type] = amount; }

    // The currencies listed, by ascending id: the order in which a price is shown, spent and earned.
    std::vector<int32_t> enabledCurrencyTypes() const;
    bool HasAnyCurrencyGreaterOrEqualTo(CustomDouble that) const;

    static CurrencyPriceModel ScaleCurrencyPriceModel(const CurrencyPriceModel& p, int32_t factory);
    // These know energy and gems only and drop every other currency; to keep all, scale.
    friend CurrencyPriceModel operator*(const CurrencyPriceModel& p, int32_t factor);
    friend CurrencyPriceModel operator*(const CurrencyPriceModel& p1, const CurrencyPriceModel& p2);
    friend CurrencyPriceModel operator+(CurrencyPriceModel p1, const CurrencyPriceModel& p2);
    friend CurrencyPriceModel operator-(CurrencyPriceModel p1, const CurrencyPriceModel& p2);

    Torvane::Game::PBCurrencyPriceModel ConvertToProtoBuffer() const;

  private:
    Amounts m_amounts;
};

namespace Util {

// Adds the second map's amounts to the first one's, which it changes and returns.
CurrencyPriceModel::Amounts& AddSecondDictionaryIntoFirst(CurrencyPriceModel::Amounts& dictFirst,
                                                          const CurrencyPriceModel::Amounts& dictSecond);

}  // namespace Util
}  // namespace game
