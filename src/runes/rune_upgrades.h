#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace game {

struct RuneModel;

// What makes a collection of runes better: melting some down for others, a larger bag, and the rune shop. All
// of it asks the server first.
class RuneUpgrades : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Rune = std::shared_ptr<RuneModel>;
    using Runes = std::vector<Rune>;
    using Uuids = std::vector<std::string>;

    // --- melting runes down for another one
    Runes GetSynthesisableRuneModels() const;  // those that can rise
    // Those in the bag that may be melted down for this one.
    Runes GetRuneModelSynthesisMaterials(const RuneModel& target) const;
    // The experience that these bring it; only what lies in the bag counts, and the rune itself never does.
    int64_t GetSynthesisGrowExp(const std::string& targetRuneUUID, const Uuids& materials) const;
    // Whether there are precious ones among them.
    bool AskShowComfirmBox(const Uuids& materials) const;
    void SynthesisRuneModel(const std::string& targetRuneUUID, const Uuids& materials);

    // --- a larger bag, step by step
    bool ExtendTimeFulled() const;
    CurrencyPriceModel GetExtendPackagePrice() const;  // empty when there is no further step
    int32_t GetExtendPakcageCount() const;             // the places that the next one adds
    void ExtendPackage();

    // --- the shop, by rows of PBGlyphShopConfig. Tells the player what stands in the way
    void PurchaseRune(int32_t shopOrderId);

  private:
    Runes FindMaterials(const std::string& targetRuneUUID, const Uuids& materials) const;
    void HandleSynthesis(const std::string& targetRuneUUID, const Uuids& materials);
    void HandleExtension(int32_t step);
    bool CanPurchase(int32_t shopOrderId) const;
    void BuyRune(int32_t shopOrderId);
};

}  // namespace game
