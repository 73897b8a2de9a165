#include "pets/pet_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "book/book_controller.h"
#include "engine/base/log.h"
#include "heroes/hero_model.h"
#include "pets/page_paths.h"
#include "pets/pet_get_new_page_model.h"
#include "pets/pet_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/server_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t STAR_OF_LOYAL_FRIENDS = 5;  // from here on a pet counts for bands wherever it is
// The pets that the server checks, in the order in which it is told of them.
constexpr std::array CHECKED_PETS = {3001, 3002, 3003, 3004, 3005, 3006, 3007, 3008, 4001, 4002, 4003};

}  // namespace

// ------------------------------------------------------------------------------------ fragments and hatching

CustomDouble PetController::GetFrameCount(int32_t petId) const {
    const auto* stock = model().FragmentModels.Find(petId);
    return stock ? (*stock)->fragmentCount : 0;
}

PetFragmentModel& PetController::GetStock(int32_t petId) {
    auto& stock = model().FragmentModels[petId];
    if (!stock) stock = std::make_shared<PetFragmentModel>(petId);
    return *stock;
}

std::optional<int32_t> PetController::GetBornPetCurrencyNum(int32_t petId) {
    const auto* pet = GetConfig<PBPetConfig>(petId);
    return pet ? std::optional(pet->petbornexpendcurrencynum()) : std::nullopt;
}

bool PetController::ObtainPetEnable(int32_t petId, CustomDouble fragmentCount) const {
    const std::optional<int32_t> cost = GetBornPetCurrencyNum(petId);
    return cost && fragmentCount >= *cost && !CheckIsObtainedPet(petId);
}

std::shared_ptr<PetModel> PetController::ObtainPet(int32_t petId) {
    if (!ObtainPetEnable(petId, GetFrameCount(petId))) return nullptr;
    const SaveScope scope(player().UserId());
    const auto pet = std::make_shared<PetModel>(petId);
    model().PetModels[petId] = pet;
    GetStock(petId).SpendFragment(*GetBornPetCurrencyNum(petId));
    SaveRow(model(), *pet);
    SaveRow(model(), GetStock(petId));
    TriggerHomeButtonNewBadge();
    GiveAvatar(pet->Config()->playeravatarid());
    PlaceFirstPet(*pet);

    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Pet_Quest_Update)
                                   .Add(Identifies::BOOK_PET_ID, petId)
                                   .Add(Identifies::Book_QUEST_FORCE_STATE, true));
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Collection_Quest_Update)
                                   .Add(Identifies::BOOK_COLLECTION_TYPE, int32_t(BookCollectionType::PET)));
    return pet;
}

void PetController::GiveAvatar(int32_t avatarId) {
    auto& owned = model().PlayerOwnedAvatas;
    if (std::ranges::count(owned, avatarId)) return;
    owned.push_back(avatarId);
    STORED_PROFILE.save(model());
}

// The very first one takes its place at once.
void PetController::PlaceFirstPet(const PetModel& pet) {
    auto& formation = model().petFormation_PVE;
    if (model().PetModels.size() != 1 || !formation || formation->Capacity() == 0 || !(*formation)[0]) return;
    (*formation)[0]->SetPetId(pet.uuid, model().UserLevel());
    SaveRow(model(), *(*formation)[0]);
}

// The pet that has hatched from them, if any.
std::shared_ptr<PetModel> PetController::AddFragments(int32_t petId, CustomDouble count, bool marksOwnedPet) {
    if (!GetBornPetCurrencyNum(petId)) {
        engine::LogWarning(fmt::format("fragments of pet {}, which doesn't exist, are left out", petId));
        return nullptr;
    }
    const SaveScope scope(player().UserId());
    GetStock(petId).EarnFragment(count);
    if (auto hatched = ObtainPet(petId)) return hatched;
    if (const auto pet = GetPetModelByConfigID(petId); pet && marksOwnedPet) {
        pet->isNew = true;
        SaveRow(model(), *pet);
    }
    SaveRow(model(), GetStock(petId));
    BadgeRule::Refresh(BadgeType::Home_Button_Pet);
    return nullptr;
}

void PetController::ObtainFragment(int32_t petId, int32_t fragmentNumbers, bool popupNewNow) {
    if (const auto hatched = AddFragments(petId, fragmentNumbers, false)) WelcomePets({hatched}, popupNewNow);
}

void PetController::ObtainFragment(const OrderedMap<int32_t, CustomDouble>& petFragments, bool popupNewNow) {
    const SaveScope scope(player().UserId());
    Pets newPets;
    for (const auto& [petId, count] : petFragments)
        if (const auto hatched = AddFragments(petId, count, true)) newPets.push_back(hatched);
    if (!newPets.empty()) WelcomePets(newPets, popupNewNow);
}

void PetController::WelcomePets(const Pets& newPets, bool popupNewNow) {
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Pet_Obtain_News).Add(Identifies::PET_OBTAIN_NEWS, newPets));
    Dialogs& dialogs = Dialogs::Current();
    for (const auto& pet : newPets) {
        ItemMap parameters;
        parameters.Set(Identifies::PetGetNewParam, PetGetNewPageModel{.petId = pet->configId,
                                                                      .quality = pet->Config()->petquality(),
                                                                      .petStar = pet->PetStar()});
        dialogs.QueuePage(false, PagePaths::PetGetNew, parameters);
    }
    // While one pet is being welcomed, the next one waits until that page closes.
    if (popupNewNow && !dialogs.IsPageOpen(PagePaths::PetGetNew)) dialogs.ShowQueuedPage();
}

void PetController::TriggerHomeButtonNewBadge() {
    model().flagModel.badge.Set(BadgeID::HomeButton_Pet_NEW);
    STORED_FLAGS.save(model());
    BadgeRule::Refresh(BadgeType::Home_Button_Pet);
}

void PetController::RemovePetNewTag(int32_t petId, bool isObtain) {
    if (isObtain) {
        if (const auto pet = GetPetModelByConfigID(petId)) pet->isNew = false;
    } else if (const auto* stock = model().FragmentModels.Find(petId)) {
        (*stock)->isNew = false;
    }
}

// --------------------------------------------------------------------------------------------------- lookups

std::shared_ptr<PetModel> PetController::GetPetModelByUUID(const std::string& uuid) const {
    for (const auto& [id, pet] : model().PetModels)
        if (pet->uuid == uuid) return pet;
    return nullptr;
}

std::shared_ptr<PetModel> PetController::GetPetModelByConfigID(int32_t configId) const {
    const auto* pet = model().PetModels.Find(configId);
    return pet ? *pet : nullptr;
}

int32_t PetController::GetPetCountByQuality(int32_t quality) const {
    return int32_t(std::ranges::count_if(model().PetModels, [&](const auto& entry) {
        return entry.second->Config()->petquality() >= quality;
    }));
}

int32_t PetController::GetPetCountByStar(int32_t star) const {
    return int32_t(std::ranges::count_if(model().PetModels,
                                         [&](const auto& entry) { return entry.second->PetStar() >= star; }));
}

int32_t PetController::GetPetBandCount() const {
    int32_t count = 0;
    for (const auto& band : GetAllConfigs<PBPetBandConfig>())
        count += std::ranges::all_of(band.petbandneedpetid(),
                                     [&](const IntEntry& need) { return CheckIsObtainedPet(need.value()); });
    return count;
}

CustomDouble PetController::GetScore(const PetModel& pet) {
    if (!pet.Config()) return 0;
    CustomDouble score = GetBaseScore(*pet.Config(), pet.PetStar(), pet.PetLevel());
    for (const PetVariationModel::Slot& slot : pet.variationModel)
        if (const auto* row = GetConfig<PBPetAttributeConfig>(slot.attritebuteId); row && slot.openState)
            score += row->petattributescore();
    return score;
}

CustomDouble PetController::GetBaseScore(const PBPetConfig& pet, int32_t petStar, int32_t petLevel) {
    const auto* star = GetConfig<PBPetStarLevelCoefficientConfig>(petStar);
    const auto* level = GetConfig<PBPetLevelConfig>(petLevel);
    if (!star || !level) return 0;
    return pet.petqualityscore() + star->petstarlevelscore() + level->petlevelscore() * petLevel;
}

void PetController::AddPetChecks(PBServerIOBaseRequestModel& request) const {
    for (const int32_t petId : CHECKED_PETS) {
        const auto pet = GetPetModelByConfigID(petId);
        if (!pet) continue;
        PBPetCheckModel& check = *request.add_petmodel();
        check.set_config_id(petId);
        check.set_grow_star(pet->PetStar());  // all stars, in spite of the name; and all levels
        check.set_grow_level(pet->PetLevel());
        check.set_upgrade_failed_times(pet->upgradeFailedTime);
    }
}

// -------------------------------------------------------------------------------------- the pet that shows

int32_t PetController::GetPerformPetId() {
    if (!CheckIsObtainedPet(model().flagModel.petShowPetId)) {
        if (model().PetModels.empty()) return 0;
        SetPerformPet(model().PetModels.begin()->first);
    }
    return model().flagModel.petShowPetId;
}

void PetController::SetPerformPet(int32_t petId) {
    model().flagModel.petShowPetId = petId;
    STORED_FLAGS.save(model());
}

bool PetController::CheckPerformPet(int32_t petId) const { return petId == model().flagModel.petShowPetId; }

// ---------------------------------------------------------------------------------------------------- places

std::shared_ptr<PetFormationModel> PetController::GetPetFormationModel(int32_t slotOrder,
                                                                       BattleType formationType) const {
    const std::optional<PetFormation>* formation = nullptr;
    if (formationType == BattleType::PVE) formation = &model().petFormation_PVE;
    if (formationType == BattleType::PVP) formation = &model().petFormation_PVP;
    if (formationType == BattleType::DarkRush) formation = &model().petFormation_DarkRush;
    if (!formation || !*formation || slotOrder < 0 || slotOrder >= (*formation)->Capacity()) return nullptr;
    return (**formation)[slotOrder];
}

void PetController::PurchasePetSlot(int32_t slotOrder, BattleType formationType) {
    const auto slot = GetPetFormationModel(slotOrder, formationType);
    if (!slot) return;
    player<Wallet>().AffordSpendCurrencyWithSubmit(
        CurrencyPriceModel({{CurrencyType::GEM, slot->GetPurchasePrice()}}),
        [self = engine::Ref(this), slotOrder, formationType] {
            if (self) self->BuySlot(slotOrder, formationType);
        });
}

// The player has said yes; by now he may have bought it, or spent his gems.
void PetController::BuySlot(int32_t slotOrder, BattleType formationType) {
    const auto slot = GetPetFormationModel(slotOrder, formationType);
    if (!slot || slot->purchasedState) return;
    const CustomDouble price = slot->GetPurchasePrice();
    Wallet& wallet = player<Wallet>();
    if (!wallet.AffordSpendCurrency(CurrencyType::GEM, price)) return;
    {
        const SaveScope scope(player().UserId());
        wallet.SpendCurrency(CurrencyType::GEM, price, false);
        wallet.SaveCurrencyQuantities();
        slot->purchasedState = true;
        SaveRow(model(), *slot);
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Pet_PurchaseSlot_Success)
                                   .Add(Identifies::PET_PURCHASE_SLOT, slotOrder)
                                   .Add(Identifies::PET_PURCHASE_SLOT_TYPE, formationType)
                                   .Add(Identifies::PET_PURCHASE_SLOT_PRICE, price));
}

// ------------------------------------------------------------------------------------------------- in battle

PetController::Pets PetController::GetBattlePetFormationList(
    const std::optional<PetFormation>& formation) const {
    Pets pets;
    for (int slot = 0; formation && slot < formation->Capacity(); ++slot) {
        const auto& place = (*formation)[slot];
        if (!place || place->petId.empty()) continue;
        if (const auto pet = GetPetModelByUUID(place->petId)) pets.push_back(pet);
    }
    return pets;
}

int32_t PetController::GetBattleEnableSlotCount(const std::optional<PetFormation>& formation) const {
    if (!formation) return 0;
    return int32_t(std::ranges::count_if(*formation, [&](const auto& place) {
        return place && place->purchasedState && !place->CheckLockState(model().UserLevel());
    }));
}

PetController::Ids PetController::GetBandablePetIds(const Pets& pets) const {
    Ids ids;
    for (const auto& pet : pets) ids.push_back(pet->configId);
    for (const auto& [id, pet] : model().PetModels)
        if (pet->PetStar() >= STAR_OF_LOYAL_FRIENDS && !std::ranges::count(ids, id)) ids.push_back(id);
    return ids;
}

PetController::Ids PetController::GetBandablePetIds(const Formation<std::string>& formation) const {
    Ids ids;
    for (const auto& [id, pet] : model().PetModels)
        if (pet->PetStar() >= STAR_OF_LOYAL_FRIENDS || formation.Contains(pet->uuid)) ids.push_back(id);
    return ids;
}

Formation<std::string> PetController::ConvertStringFormation(const PetFormation& formation) {
    Formation<std::string> ids(formation.Capacity());
    for (int slot = 0; slot < formation.Capacity(); ++slot)
        if (formation[slot]) ids[slot] = formation[slot]->petId;
    return ids;
}

PetController::Pets PetController::MakePets(const Ids& petIds) {
    Pets pets;
    for (const int32_t id : petIds)
        if (GetConfig<PBPetConfig>(id)) pets.push_back(std::make_shared<PetModel>(id));
    return pets;
}

PetAttriteModelManager PetController::GetPetAttributeToHero(const HeroModel& hero, int32_t position,
                                                            const Pets& pets, const Ids& bandPets,
                                                            ActorGroup group) {
    const bool isFriend = group == ActorGroup::User;
    const int32_t byPosition =
        isFriend ? PetPreference::PLAYER_BATTLE_POSITION_DEFINE : PetPreference::ENEMY_BATTLE_POSITION_DEFINE;
    const int32_t byClass = isFriend ? PetPreference::HERO_CLASS_DEFINE : PetPreference::ENEMY_CLASS_DEFINE;
    PetAttriteModelManager all;
    for (const auto& pet : pets)
        if (pet && (pet->Reaches(byPosition, position) || pet->Reaches(byClass, hero.classTypeId())))
            all.MergeData(pet->GetAttributes(bandPets));
    return all;
}

PetAttriteModelManager PetController::GetPetAttributeToMonster(const Pets& pets, const Ids& bandPets) {
    PetAttriteModelManager all;
    for (const auto& pet : pets)
        if (pet && pet->Reaches(PetPreference::ENEMY_ALL_DEFINE, 0))
            all.MergeData(pet->GetAttributes(bandPets));
    return all;
}

}  // namespace game
