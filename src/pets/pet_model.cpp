/*
 * Builds pets and fragment stocks from rows, records or a bare kind, and works out what a pet can
 * do. Only the growth is kept, as growStar and growLevel; star, level and attributes are computed
 * from it and the tables on each call. The variations live in variationModel and become text only
 * on the way out. A change of star belongs in UpgradeStar, which also opens the variations for the
 * new star.
 */
#include "pets/pet_model.h"

#include <algorithm>

#include "app/guid.h"
#include "proto/pets_config.pb.h"
#include "proto/pets_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t MOST_GROWTH = 9'999;  // far beyond all tables; another player's pet may claim anything

// Each pair names a row field and its record field; pet_id in the record is the uuid, not the
// kind.
const RecordCopy<DBPetModel, PBPetModel> PET_RECORD({{"uuid", "pet_id"},
                                                     {"upgradeFailedTime", "upgrade_failed_times"},
                                                     {"variationCollectionByteString", "variation_models"},
                                                     {"isNew", ""},
                                                     {"banEvolveBadge", ""}});
const RecordCopy<DBPetFragmentModel, PBPetFragmentModel> FRAGMENT_RECORD({{"id", "config_id"},
                                                                          {"isNew", ""}});

}  // namespace

// ----------------------------------------------------------------------------------------------------- pets

PetModel::PetModel(int32_t petId) : DBPetModel{.uuid = NewGuid(), .configId = petId, .isNew = true} {
    OpenVariations();
}

PetModel::PetModel(const DBPetModel& row)
    : DBPetModel(row), variationModel(PetVariationModel::FromText(row.variationCollectionByteString)) {
    // From here on variationModel alone holds the variations, and ToDBModel writes the text anew.
    variationCollectionByteString.clear();
    growStar = std::clamp(growStar, 0, MOST_GROWTH);
    growLevel = std::clamp(growLevel, 0, MOST_GROWTH);
    upgradeFailedTime = std::clamp(upgradeFailedTime, 0, MOST_GROWTH);
    // Comes after the clamping, since it passes on the star that growStar leads to.
    OpenVariations();
}

// Going through the row constructor puts a record under the same limits as a stored row.
PetModel::PetModel(const PBPetModel& record) : PetModel(PET_RECORD.ToRow(record)) {}

DBPetModel PetModel::ToDBModel() const {
    DBPetModel row = *this;
    row.variationCollectionByteString = variationModel.ToText(configId);
    return row;
}

PBPetModel PetModel::ConvertToProtoBuffer() const { return PET_RECORD.ToRecord(ToDBModel()); }

const PBPetConfig* PetModel::Config() const { return GetConfig<PBPetConfig>(configId); }
// A kind that starts at star 3 is at star 5 with a growStar of 2; an unknown kind has growStar
// alone.
int32_t PetModel::PetStar() const { return growStar + (Config() ? Config()->petstarlevel() : 0); }

void PetModel::OpenVariations() {
    if (Config()) variationModel.SetVariationModels(*Config(), PetStar());
}

void PetModel::RefreshVariation() {
    if (Config()) variationModel.RollVariation(*Config());
}

void PetModel::UpgradeLevel(int32_t upgradeDelta) { growLevel = std::max(0, growLevel + upgradeDelta); }

void PetModel::UpgradeStar(int32_t upgradeDelta, int32_t resetLevel) {
    growStar = std::max(0, growStar + upgradeDelta);
    // 0 puts the pet back to PetLevel() 1, while a negative value keeps its level.
    if (resetLevel >= 0) growLevel = resetLevel;
    OpenVariations();
}

double PetModel::GetStarupSuccessRate() const {
    if (!Config()) return 0;
    const Column rates(Config()->petupstarbasesuccessrate());
    // Without a rate for the current star the chance is 0, and past failures add nothing to it.
    if (rates.Count() < PetStar()) return 0;
    // The rate for a star stands at star - 1: a pet at star 3 with 4 failures gets the third rate
    // plus 4 * 0.02 = 0.08.
    return rates.Get(std::max(0, PetStar() - 1)) + upgradeFailedTime * RATE_PER_FAILURE;
}

// A pet has one preference. Only ENEMY_ALL_DEFINE ignores classOrPosition; with the others an
// empty parameter list reaches nobody.
bool PetModel::Reaches(int32_t preference, int32_t classOrPosition) const {
    if (!Config() || Config()->affecttargettype() != preference) return false;
    return preference == PetPreference::ENEMY_ALL_DEFINE ||
           std::ranges::any_of(Config()->affecttargetparameter(), [&](const IntEntry& parameter) {
               return parameter.value() == classOrPosition;
           });
}

std::vector<PetGift> PetModel::GetGifts() const {
    std::vector<PetGift> gifts;
    if (!Config()) return gifts;
    const Column levels(Config()->petgiftattributeneedlevel()), ids(Config()->petgiftattributeid());
    // Level and id belong together by position; an entry without a partner in the other list is
    // dropped.
    for (int place = 0; place < std::min(levels.Count(), ids.Count()); ++place)
        gifts.push_back({levels.At(place).value(), ids.At(place).value()});
    return gifts;
}

std::vector<PetBand> PetModel::GetBands() const {
    std::vector<PetBand> bands;
    if (!Config()) return bands;
    const Column sizes(Config()->petbandattributeneedpetindex()), ids(Config()->petbandattributeid());
    const Column friends(Config()->petbandattributeneedpetid());
    // The sizes cut up the shared list of friends, so unequal counts give no bands at all rather
    // than wrongly matched ones.
    if (sizes.Count() != ids.Count()) return bands;
    int next = 0;  // the friends of all bands stand in one list
    for (int place = 0; place < ids.Count(); ++place) {
        PetBand& band = bands.emplace_back(PetBand{{}, ids.At(place).value()});
        // Sizes 2 and 1 with friends 11, 12, 13 give the bands {11, 12} and {13}, because next
        // carries on from band to band.
        for (int i = 0; i < sizes.At(place).value() && next < friends.Count(); ++i)
            band.activeBandIds.push_back(friends.At(next++).value());
    }
    return bands;
}

AttributeTable PetModel::GetBaseAttriteBute(const PBPetConfig& pet, int32_t petLevel,
                                            double petStarCoefficient) {
    AttributeTable attributes;
    for (const IntEntry& entry : Column(pet.petbaseattributeid()))
        if (const auto* row = GetConfig<PBPetAttributeConfig>(entry.value()))
            attributes[row->attributebaseid()] +=
                (row->attributebasevalue() + row->attributeincrementvalue() * petLevel) * petStarCoefficient;
    return attributes;
}

AttributeTable PetModel::GetBaseAttributes() const {
    // A star without a coefficient row yields no base attributes, though GetAttributes still adds
    // gifts, variations and bands.
    const auto* star = GetConfig<PBPetStarLevelCoefficientConfig>(PetStar());
    if (!Config() || !star) return {};
    return GetBaseAttriteBute(*Config(), PetLevel(), star->petattributestarlevelcoefficient());
}

PetAttriteModelManager PetModel::GetAttributes(const Ids& bandPets) const {
    PetAttriteModelManager all;
    all.baseNumberAttrite = GetBaseAttributes();
    for (const PetGift& gift : GetGifts())
        if (PetLevel() >= gift.activeLevel) all.AddAttribute(gift.attriteuteId);
    for (const PetVariationModel::Slot& slot : variationModel)
        if (slot.openState) all.AddAttribute(slot.attritebuteId);
    // A band that lists no friends is active whatever bandPets holds, as all_of is true for an
    // empty list.
    for (const PetBand& band : GetBands())
        if (std::ranges::all_of(band.activeBandIds,
                                [&](int32_t id) { return std::ranges::count(bandPets, id) > 0; }))
            all.AddAttribute(band.attriteuteId);
    return all;
}

// ------------------------------------------------------------------------------------------------ fragments

PetFragmentModel::PetFragmentModel(const PBPetFragmentModel& record)
    : DBPetFragmentModel(FRAGMENT_RECORD.ToRow(record)) {}
PBPetFragmentModel PetFragmentModel::ConvertToProtoBuffer() const { return FRAGMENT_RECORD.ToRecord(*this); }

void PetFragmentModel::EarnFragment(CustomDouble count) {
    fragmentCount += double(count);
    isNew = true;
}
// Spending 8 of 5 leaves 0 and reports no shortfall, so the stock has to be compared beforehand.
void PetFragmentModel::SpendFragment(CustomDouble count) {
    fragmentCount = std::max(0.0, fragmentCount - double(count));
}

}  // namespace game
