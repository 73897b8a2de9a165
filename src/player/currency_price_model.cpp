#include "player/currency_price_model.h"

#include <algorithm>

#include "player/currency_type.h"
#include "proto/wallet_records.pb.h"

namespace game {

CurrencyPriceModel::CurrencyPriceModel(CustomDouble energy, CustomDouble, CustomDouble purpleGem) {
    Set(CurrencyType::ENERGY, energy);
    Set(CurrencyType::GEM, purpleGem);
}

CurrencyPriceModel::CurrencyPriceModel(const Torvane::Game::PBCurrencyPriceModel& pb) {
    for (const auto& entry : pb.currency_dict()) Set(entry.key(), entry.value());
}

Torvane::Game::PBCurrencyPriceModel CurrencyPriceModel::ConvertToProtoBuffer() const {
    Torvane::Game::PBCurrencyPriceModel pb;
    for (const auto& [type, amount] : m_amounts) {
        auto* entry = pb.add_currency_dict();
        entry->set_key(type);
        entry->set_value(amount);
    }
    return pb;
}

CustomDouble CurrencyPriceModel::operator[](int32_t type) const {
    const CustomDouble* amount = m_amounts.Find(type);
    return amount ? *amount : CustomDouble();
}

std::vector<int32_t> CurrencyPriceModel::enabledCurrencyTypes() const {
    std::vector<int32_t> types;
    for (const auto& [type, amount] : m_amounts) types.push_back(type);
    std::sort(types.begin(), types.end());
    return types;
}

bool CurrencyPriceModel::HasAnyCurrencyGreaterOrEqualTo(CustomDouble that) const {
    return std::any_of(m_amounts.begin(), m_amounts.end(),
                       [that](const auto& entry) { return entry.second >= that; });
}

CurrencyPriceModel CurrencyPriceModel::ScaleCurrencyPriceModel(const CurrencyPriceModel& p, int32_t factory) {
    CurrencyPriceModel scaled;
    for (const int32_t type : p.enabledCurrencyTypes()) scaled.Set(type, p[type] * factory);
    return scaled;
}

CurrencyPriceModel operator*(const CurrencyPriceModel& p, int32_t factor) {
    return {p[CurrencyType::ENERGY] * factor, 0, p[CurrencyType::GEM] * factor};
}

CurrencyPriceModel operator*(const CurrencyPriceModel& p1, const CurrencyPriceModel& p2) {
    return {p1[CurrencyType::ENERGY] * p2[CurrencyType::ENERGY], 0,
            p1[CurrencyType::GEM] * p2[CurrencyType::GEM]};
}

CurrencyPriceModel operator+(CurrencyPriceModel p1, const CurrencyPriceModel& p2) {
    Util::AddSecondDictionaryIntoFirst(p1.m_amounts, p2.m_amounts);
    return p1;
}

CurrencyPriceModel operator-(CurrencyPriceModel p1, const CurrencyPriceModel& p2) {
    for (const auto& [type, amount] : p2.m_amounts) p1.m_amounts[type] -= amount;
    return p1;
}

CurrencyPriceModel::Amounts& Util::AddSecondDictionaryIntoFirst(
    CurrencyPriceModel::Amounts& dictFirst, const CurrencyPriceModel::Amounts& dictSecond) {
    for (const auto& [type, amount] : dictSecond) dictFirst[type] += amount;
    return dictFirst;
}

}  // namespace game
