/*
 * Turns stored rows and records into runes and mines, and holds the rules by which they change. A
 * rune keeps only the id of its config row, so rising a level means swapping configId, and
 * whatever is read through config() follows from that. config() may be null, and a rune without a
 * row fits no slot and can't rise. Nothing here saves a change or tells others of it; that is left
 * to the callers.
 */
#include "runes/rune_model.h"

#include <algorithm>
#include <tuple>

#include "app/app_clock.h"
#include "app/guid.h"
#include "player/day_change.h"
#include "proto/runes_config.pb.h"
#include "proto/runes_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;

const RecordCopy<DBRuneModel, PBRuneModel> RUNE_RECORD;
const RecordCopy<DBMiningModel, PBMiningModel> MINE_RECORD;

std::string Now() { return AppClock::FormatDateTimeToString(AppClock::UtcNow()); }

}  // namespace

// ---------------------------------------------------------------------------------------------------- a rune

RuneModel::RuneModel(int32_t runeId)
    : DBRuneModel{.id = NewGuid(), .configId = runeId, .belongHeroSlot = -1, .level = 1} {}
RuneModel::RuneModel(const PBRuneModel& record) : DBRuneModel(RUNE_RECORD.ToRow(record)) {}
PBRuneModel RuneModel::ConvertToProtoBuffer() const { return RUNE_RECORD.ToRecord(*this); }

const PBGlyphConfig* RuneModel::config() const { return GetConfig<PBGlyphConfig>(configId); }
int32_t RuneModel::quality() const { return config() ? config()->glyphquality() : 0; }

bool RuneModel::CompareWithFieldConfig(const PBGlyphFieldConfig& field) const {
    return config() && std::ranges::any_of(field.glyphtypeid(), [&](const IntEntry& type) {
               return type.value() == config()->glyphtypeid();
           });
}

bool RuneModel::CompareWithHeroClassType(int32_t heroClassTypeId) const {
    // Class type 0 in the rune's row means that a hero of any class can wear it.
    return config() && (config()->glyphclasstypeid() == 0 || config()->glyphclasstypeid() == heroClassTypeId);
}

bool RuneModel::Equip(const std::string& heroId, int32_t slotIndex) {
    // A worn rune is refused even for the same hero, so moving it to another slot takes a TakeOff
    // first.
    if (belongHero) return false;
    belongHero = true;
    belongHeroId = heroId;
    belongHeroSlot = slotIndex;
    return true;
}

bool RuneModel::TakeOff() {
    if (!belongHero) return false;
    belongHero = false;
    belongHeroId.clear();
    belongHeroSlot = 0;
    return true;
}

// The last level names itself as the one that follows. A rune without a row counts as being there
// too, which also spares callers a null config().
bool RuneModel::ReachedMaxLevel() const { return !config() || config()->rearglyphid() == configId; }
int32_t RuneModel::LevelMaxExp() const { return config() ? config()->glyphexp() : 0; }

// Each turn of the loop pays for one level and then reads the price of the next from the new row.
// With growExp 30, a gain of 100 and levels that cost 50 and 70, 130 becomes 80 and then 10: two
// levels up, growExp 10.
void RuneModel::GainExp(int64_t exp) {
    exp += growExp;
    // A next level that the tables lack is none.
    while (!ReachedMaxLevel() && exp >= LevelMaxExp() && GetConfig<PBGlyphConfig>(config()->rearglyphid())) {
        exp -= LevelMaxExp();
        configId = config()->rearglyphid();
        ++level;
    }
    growExp = ReachedMaxLevel() ? 0 : int32_t(std::min<int64_t>(exp, INT32_MAX));
}

// Only the progress within the present level is added to the base of its row, so 30 gathered on a
// row worth 200 gives 230.
int32_t RuneModel::GetMaterialExp() const { return growExp + (config() ? config()->glyphbaseexp() : 0); }

bool RuneModel::CheckRuneNumberType(const Config& rune) {
    return rune.glyphattributetype_size() > 0 && Column(rune.glyphattributetype()).Get(0) == RUNE_TYPE_NUMBER;
}
bool RuneModel::CheckRuneExpType(const Config& rune) {
    return Column(rune.glyphattributetype()).Get(0) == RUNE_TYPE_EXP;
}

// ---------------------------------------------------------------------------------------------------- orders

bool RuneOrder::InPackage(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b) {
    const auto key = [](const RuneModel& rune) {
        // False sorts before true, so locked runes come first, and the minus signs put high levels
        // and qualities in front. The unique id comes last to give equal runes a fixed order.
        return std::tuple(!rune.lockStatus, -rune.level, -rune.quality(), rune.configId, rune.id);
    };
    return key(*a) < key(*b);
}

bool RuneOrder::ToSynthesise(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b) {
    return std::tuple(-a->level, -a->quality()) < std::tuple(-b->level, -b->quality());
}

bool RuneOrder::AsMaterial(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b) {
    const auto key = [](const RuneModel& rune) {
        const bool isFood = rune.config() && RuneModel::CheckRuneExpType(*rune.config());
        return std::tuple(!isFood, -rune.level, -rune.quality(), rune.configId);
    };
    return key(*a) < key(*b);
}

// ---------------------------------------------------------------------------------------------------- a mine

MiningModel::MiningModel(int32_t packageId)
    : DBMiningModel{.packageId = packageId,
                    .active = packageId == FIRST_PLACE,
                    .lastMiningAsyncTime = Now(),
                    .hasFirstMiningTime = true} {}

// A row without a time is treated as a mine that has just been made; one with a time keeps its own
// flags. Records pass through here as well.
MiningModel::MiningModel(const DBMiningModel& row) : DBMiningModel(row) {
    if (!lastMiningAsyncTime.empty()) return;
    lastMiningAsyncTime = Now();
    hasFirstMiningTime = true;
}

MiningModel::MiningModel(const PBMiningModel& record) : MiningModel(MINE_RECORD.ToRow(record)) {}
PBMiningModel MiningModel::ConvertToProtoBuffer() const { return MINE_RECORD.ToRecord(*this); }

const PBGlyphRandomConfig* MiningModel::config() const { return GetConfig<PBGlyphRandomConfig>(packageId); }

bool MiningModel::ResetData() {
    // The new time is what makes a second call on the same day return false. When this returns
    // true the caller has to save the mine.
    if (!player<DayChange>().HasBegunSince(DateTime::ParseOrMin(lastMiningAsyncTime))) return false;
    hasFirstMiningTime = true;
    lastMiningAsyncTime = Now();
    return true;
}

}  // namespace game
