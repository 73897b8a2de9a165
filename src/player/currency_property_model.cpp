#include "player/currency_property_model.h"

#include "proto/wallet_records.pb.h"
#include "storage/rows/player_rows.h"

namespace game {

using Torvane::Game::PBCurrencyPropertyModel;
using Torvane::Game::PBCurrencyQuantity;

CurrencyQuantity::CurrencyQuantity(const DBCurrencyQuantity& row)
    : CurrencyQuantity(row.currencyId, row.earned, row.spent) {}

CurrencyQuantity::CurrencyQuantity(const PBCurrencyQuantity& obj)
    : CurrencyQuantity(obj.currency_id(), obj.earned(), obj.spent()) {}

DBCurrencyQuantity CurrencyQuantity::ToDBModel() const { return {currencyId, Earned, Spent}; }

PBCurrencyQuantity CurrencyQuantity::ConvertToProtoBuffer() const {
    PBCurrencyQuantity pb;
    pb.set_currency_id(currencyId);
    pb.set_earned(Earned);
    pb.set_spent(Spent);
    return pb;
}

CurrencyQuantity& CurrencyPropertyModel::operator[](int32_t type) {
    if (CurrencyQuantity* quantity = m_currencyDict.Find(type)) return *quantity;
    return m_currencyDict[type] = CurrencyQuantity(type);
}

std::vector<int32_t> CurrencyPropertyModel::types() const {
    std::vector<int32_t> types;
    for (const auto& [type, quantity] : m_currencyDict) types.push_back(type);
    return types;
}

PBCurrencyPropertyModel CurrencyPropertyModel::ConvertToProtoBuffer() const {
    PBCurrencyPropertyModel pb;
    for (const auto& [type, quantity] : m_currencyDict) {
        auto* entry = pb.add_currency_dict();
        entry->set_key(type);
        *entry->mutable_value() = quantity.ConvertToProtoBuffer();
    }
    return pb;
}

void CurrencyPropertyModel::ParseFromProtoBuffer(const PBCurrencyPropertyModel& obj) {
    m_currencyDict.clear();
    for (const auto& entry : obj.currency_dict()) Set(entry.key(), CurrencyQuantity(entry.value()));
}

}  // namespace game
