#include "pets/pet_upgrades.h"

#include <algorithm>
#include <cmath>

#include "app/badge_rule.h"
#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/static_random.h"
#include "book/book_controller.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;
using State = PetCheckUpgradeState;

constexpr int32_t ALL = 10'000;         // chances and shares of privileges are parts of it
constexpr int32_t DEAREST_REFRESH = 5;  // with more locked slots than these it costs no more

// The tables count from 0, so their highest row has the number of the others as its key.
template <class Row>
const Row* GetHighest() {
    return GetConfig<Row>(GetAllConfigs<Row>().Count() - 1);
}

// The tables say how much its next star costs and how likely it is.
bool HasNextStar(const PetModel& pet) {
    const PBPetConfig* row = pet.Config();
    const int32_t place = std::max(0, pet.PetStar() - 1);
    return row && pet.PetStar() < PetUpgrades::GetMaxPetStarLevel() &&
           Column(row->petupstarexpendcurrencynum()).Has(place) &&
           Column(row->petupstarbasesuccessrate()).Has(place);
}

// Only the first privilege of a type counts here.
const PBPrivilegeConfig* FindFirst(const BookController& book, int32_t type) {
    const auto found = book.FindPrivilege(type);
    return found.empty() ? nullptr : found.front();
}

// What the privilege gives when luck is on the player's side, else 0.
int32_t DrawShare(const PBPrivilegeConfig* privilege) {
    if (!privilege || StaticRandom::Next(ALL) > Column(privilege->privilegeparametera()).Get(0)) return 0;
    return Column(privilege->privilegeparameterb()).Get(0);
}

}  // namespace

// ---------------------------------------------------------------------------------------------------- levels

int32_t PetUpgrades::GetMaxPetLevel() {
    const auto* row = GetHighest<PBPetLevelConfig>();
    return row ? row->petlevel() : 0;
}

int32_t PetUpgrades::GetPetStarLeveLimit(int32_t starLevel) const {
    const auto* star = GetConfig<PBPetStarLevelCoefficientConfig>(starLevel);
    if (!star) return 1;
    return star->petstarlimitpetlevel() +
           player<BookController>().GetSumOfPrivileges(PrivilegeType::PET_LEVEL);
}

CurrencyPriceModel PetUpgrades::GetPriceUpgradePetLevel(int32_t petLevel, int32_t deltaLevel) {
    CurrencyPriceModel::Amounts price;
    for (int32_t level = petLevel; level < petLevel + deltaLevel; ++level)
        if (const auto* row = GetConfig<PBPetLevelConfig>(level)) price[CurrencyType::COIN] += row->gold();
    return CurrencyPriceModel(price);
}

State PetUpgrades::UpgradePetLevelEnable(const PetModel& pet) const {
    if (pet.PetLevel() >= GetMaxPetLevel()) return State::MAX_LEVEL_LIMITED;
    if (pet.PetLevel() >= GetPetStarLeveLimit(pet.PetStar())) return State::SRAR_LEVEL_LIMITED;
    return player<Wallet>().AffordSpendCurrency(GetPriceUpgradePetLevel(pet.PetLevel(), 1))
               ? State::UPGRADEABLE
               : State::NOT_ENOUGHT_CURRENCY;
}

void PetUpgrades::UpgradePetLevel(PetModel& pet) {
    if (UpgradePetLevelEnable(pet) != State::UPGRADEABLE) return;
    const SaveScope scope(player().UserId());
    player<Wallet>().SpendCurrency(GetPriceUpgradePetLevel(pet.PetLevel(), 1), false);
    pet.UpgradeLevel(1);
    SaveRow(model(), pet);
    player<Wallet>().SaveCurrencyQuantities();
}

// ----------------------------------------------------------------------------------------------------- stars

int32_t PetUpgrades::GetMaxPetStarLevel() {
    const auto* row = GetHighest<PBPetStarLevelCoefficientConfig>();
    return row ? row->petstarlevel() : 0;
}

CustomDouble PetUpgrades::GetFragmentUpgradePetStar(int32_t petStar, int32_t deltaStar, int32_t petId) {
    const auto* pet = GetConfig<PBPetConfig>(petId);
    if (!pet) return 0;
    const Column costs(pet->petupstarexpendcurrencynum());
    CustomDouble total = 0;
    for (int32_t star = petStar; star < petStar + deltaStar; ++star)
        if (GetConfig<PBPetStarLevelCoefficientConfig>(star) && star <= costs.Count())
            total += costs.Get(std::max(0, star - 1));
    return total;
}

int32_t PetUpgrades::GetPetStarUpgradeNeedLevel(int32_t starLevel) const {
    const int32_t earlier = player<BookController>().GetSumOfPrivileges(PrivilegeType::PET_STAR);
    const auto* star = GetConfig<PBPetStarLevelCoefficientConfig>(std::max(1, starLevel - earlier));
    return star ? star->petupstarneedplayerlevel() : 1;
}

double PetUpgrades::GetPetRebornProbByPrivilege() const {
    return player<BookController>().GetSumOfPrivileges(PrivilegeType::PET_REBORN_PROB) / double(ALL);
}

State PetUpgrades::UpgradePetStarEnable(const PetModel& pet) const {
    if (!HasNextStar(pet)) return State::MAX_STAR_LEVEL_LIMITED;
    if (model().UserLevel() < GetPetStarUpgradeNeedLevel(pet.PetStar())) return State::PLAYER_LEVEL_LIMITED;
    const CustomDouble cost = GetFragmentUpgradePetStar(pet.PetStar(), 1, pet.configId);
    return player<PetController>().GetFrameCount(pet.configId) < cost ? State::NOT_ENOUGHT_FRAME
                                                                      : State::UPGRADEABLE;
}

// The levels that a pet which has failed keeps beyond the first one.
int32_t PetUpgrades::GetKeptLevel(const PetModel& pet) const {
    const int32_t share = DrawShare(FindFirst(player<BookController>(), PrivilegeType::PET_REBORN_SAVE));
    return std::max(0, int32_t(std::ceil(double(pet.PetLevel()) * share / ALL)) - 1);
}

CustomDouble PetUpgrades::GetFragmentsBack(CustomDouble cost) const {
    const BookController& book = player<BookController>();
    int32_t share = DrawShare(FindFirst(book, PrivilegeType::PET_REBORN_BACK));
    if (share < 1) return 0;
    if (const auto* more = FindFirst(book, PrivilegeType::PET_REBORN_BACK_UP))
        share += Column(more->privilegeparametera()).Get(0);
    return std::ceil(float(double(cost) * share / ALL));
}

int32_t PetUpgrades::UpgradePetStarLevel(PetModel& pet) {
    const auto* stock = model().FragmentModels.Find(pet.configId);
    if (!stock || UpgradePetStarEnable(pet) != State::UPGRADEABLE) return -1;
    const SaveScope scope(player().UserId());
    const CustomDouble cost = GetFragmentUpgradePetStar(pet.PetStar(), 1, pet.configId);
    (*stock)->SpendFragment(cost);
    const double chance = pet.GetStarupSuccessRate() + GetPetRebornProbByPrivilege();
    const bool isSuccess = chance >= StaticRandom::NextDouble();
    int32_t resetLevel = 0;
    if (isSuccess) {
        pet.upgradeFailedTime = 0;
    } else {
        ++pet.upgradeFailedTime;
        resetLevel = GetKeptLevel(pet);
        if (const CustomDouble back = GetFragmentsBack(cost); back > 0) (*stock)->EarnFragment(back);
    }
    pet.UpgradeStar(isSuccess ? 1 : 0, resetLevel);
    SaveRow(model(), pet);
    SaveRow(model(), **stock);
    BadgeRule::RefreshHome(BadgeID::HomeButton_Pet_NEW);
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateBadge, this)
                                   .Add(Identifies::BADGE_TYPE, BadgeType::Pet_Tab_Evolve)
                                   .Add(Identifies::PET_SELECTED_ID, pet.configId));
    return isSuccess ? 1 : 0;
}

double PetUpgrades::GetStarupSuccessRate(const PetModel& pet) const {
    return pet.PetStar() < GetMaxPetStarLevel() ? pet.GetStarupSuccessRate() : -1;
}

void PetUpgrades::GetPetUpgradeSuccessPercentInterval(const PetModel& pet, double& beforePercentNumber,
                                                      double& afterPercentNumber) const {
    beforePercentNumber = afterPercentNumber = 0;
    if (pet.PetStar() >= GetMaxPetStarLevel()) return;
    afterPercentNumber = pet.GetStarupSuccessRate() + GetPetRebornProbByPrivilege();
    beforePercentNumber = afterPercentNumber - PetModel::RATE_PER_FAILURE;
}

// ------------------------------------------------------------------------------------------------ variations

CurrencyPriceModel PetUpgrades::GetRefreshVariationPrice(const PetModel& pet) {
    const int32_t drawn = pet.variationModel.GetVariationRefreshableCount();
    if (drawn <= 0) return {};
    const auto& prices = FixedRules::PET_REFRESH_VARIATION_VALUE_DICTIONARY;
    const int32_t locked = pet.variationModel.GetVariationOpenCount() - drawn;
    return CurrencyPriceModel({{CurrencyType::GEM, *prices.Find(std::min(locked, DEAREST_REFRESH))}});
}

bool PetUpgrades::RefreshVariation(PetModel& pet) {
    const CurrencyPriceModel price = GetRefreshVariationPrice(pet);
    Wallet& wallet = player<Wallet>();
    if (!pet.Config() || !pet.variationModel.CanRollVariation(*pet.Config()) ||
        !wallet.AffordSpendCurrency(price))
        return false;
    const SaveScope scope(player().UserId());
    wallet.SpendCurrency(price, false);
    pet.RefreshVariation();
    SaveRow(model(), pet);
    wallet.SaveCurrencyQuantities();
    return true;
}

bool PetUpgrades::HasNewPetVariationProprty(int32_t petId, int32_t petStar) {
    const auto* pet = GetConfig<PBPetConfig>(petId);
    return pet && std::ranges::any_of(pet->petrandomattributeneedstarlevel(),
                                      [&](const IntEntry& star) { return star.value() == petStar; });
}

}  // namespace game
