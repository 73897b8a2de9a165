#pragma once
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace Torvane::Game {
class PBCurrencyPropertyModel;
class PBCurrencyQuantity;
}  // namespace Torvane::Game

namespace game {

struct DBCurrencyQuantity;

// What the player ever earned and ever spent of one currency. Nothing keeps the balance above zero here:
// whoever spends asks first.
struct CurrencyQuantity {
    CurrencyQuantity() = default;
    explicit CurrencyQuantity(int32_t currencyId, CustomDouble earned = 0, CustomDouble spent = 0)
        : currencyId(currencyId), Earned(earned), Spent(spent) {}
    explicit CurrencyQuantity(const DBCurrencyQuantity& row);
    explicit CurrencyQuantity(const Torvane::Game::PBCurrencyQuantity& obj);

    int32_t currencyId = 0;
    CustomDouble Earned;
    CustomDouble Spent;

    // The balance.
    CustomDouble Possessed() const { return Earned - Spent; }

    DBCurrencyQuantity ToDBModel() const;
    Torvane::Game::PBCurrencyQuantity ConvertToProtoBuffer() const;
};

// The player's wallet.
class CurrencyPropertyModel {
  public:
    // Asking for a currency adds it to the wallet.
    CurrencyQuantity& operator[](int32_t type);
    const CurrencyQuantity* Find(int32_t type) const { return m_currencyDict.Find(type); }
    void Set(int32_t type, const CurrencyQuantity& quantity) { m_currencyDict[type] = quantity; }

    // The currencies in the wallet, in the order in which they came.
    std::vector<int32_t> types() const;
    void Clear() { m_currencyDict.clear(); }

    Torvane::Game::PBCurrencyPropertyModel ConvertToProtoBuffer() const;
    // Replaces all that was in the wallet.
    void ParseFromProtoBuffer(const Torvane::Game::PBCurrencyPropertyModel& obj);

  private:
    OrderedMap<int32_t, CurrencyQuantity> m_currencyDict;
};

}  // namespace game
