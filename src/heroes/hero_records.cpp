// How heroes are made, and the three forms in which they are kept: the row in the player's file, the record
// in his backup, and what other players get to see.
#include <fmt/format.h>

#include "app/base64.h"
#include "app/guid.h"
#include "battle/team/attribute_tables.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "heroes/hero_model.h"
#include "heroes/passive_skills.h"
#include "net/parse.h"
#include "proto/gear_records.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/heroes_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "storage/rows/hero_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Clothes = OrderedMap<int32_t, int32_t>;
using Part = HeroClothesPartsOrder;

// The row's name stands first, the record's second. The record's hero_gears is paired with the
// newer gear text of the row, not with the old column of the same name.
const RecordCopy<DBHeroModel, PBHeroModel> HERO_RECORD({{"hero_gears", ""},
                                                        {"newGearBarByteString", "hero_gears"},
                                                        {"hero_power_records", "power_records"}});

// Parts and skins by turns, each followed by a comma.
std::string WriteClothes(const Clothes& clothes) {
    // Part 1 with skin 301 and part 2 with skin 402 become "1,301,2,402,".
    std::string text;
    for (const auto& [part, skinId] : clothes) text += fmt::format("{},{},", part, skinId);
    return text;
}

// Nothing at all when one of the skins is no longer known: its class has better ones.
Clothes ReadClothes(const std::string& text) {
    const std::vector<std::string_view> pieces = engine::Split(text, ',');
    Clothes clothes;
    // Goes by pairs, so whatever follows the last comma, or a part without a skin, is left out. If
    // a part comes twice, the later skin stays.
    for (size_t i = 0; i + 1 < pieces.size(); i += 2) {
        const auto part = engine::ReadNumber<int32_t>(pieces[i]);
        const auto skinId = engine::ReadNumber<int32_t>(pieces[i + 1]);
        if (!part || !skinId || !GetConfig<PBSkinAttributeConfig>(*skinId)) return {};
        clothes[*part] = *skinId;
    }
    return clothes;
}

// Empty places are written as 0, as in "501,0,503,", because the position in the text is the place
// of the skill.
std::string WriteIds(const HeroModel::Ids& ids) {
    std::string text;
    for (const int32_t id : ids) text += fmt::format("{},", id);
    return text;
}

// A piece that is no number is skipped, and those after it move up by one place.
HeroModel::Ids ReadIds(const std::string& text) {
    HeroModel::Ids ids;
    for (const std::string_view piece : engine::Split(text, ','))
        if (const auto id = engine::ReadNumber<int32_t>(piece)) ids.push_back(*id);
    return ids;
}

// A damaged save or another player's team may claim anything, and sums must not run over.
int32_t ReadGrowth(int32_t value, int32_t least) {
    // With a least value of 1, a level of -3 becomes 1 and one of 50,000 becomes 9,999.
    constexpr int32_t MOST = 9'999;  // far beyond all tables
    return std::clamp(value, least, MOST);
}

// Copies nothing, so the view holds only as long as the blob does.
std::string_view ToView(const Blob& blob) {
    return {reinterpret_cast<const char*>(blob.bytes.data()), blob.bytes.size()};
}

// The old column goes first, and the newer text is read when the old one is empty or can't be
// parsed. ToDBModel leaves the old column empty, so a hero saved once is read from the newer text
// from then on.
GearBar ReadGears(const DBHeroModel& row) {
    if (!row.hero_gears.bytes.empty())
        if (auto gears = GearBar::ParseFromOldByteArray(ToView(row.hero_gears))) return *std::move(gears);
    if (row.newGearBarByteString.empty()) return GearBar();
    PBGearBar record;
    const auto bytes = FromBase64(row.newGearBarByteString);
    // Unreadable gear is logged, but doesn't keep the hero from loading.
    if (!bytes || !Parse(*bytes, record))
        engine::LogError(fmt::format("the gear of hero {} can't be read", row.hero_id));
    return GearBar(record);
}

// Both forms are in use, and only the content tells which one it is.
std::optional<GearBar> ReadGearsOfOthers(const std::string& bytes) {
    // No bytes means a hero without gear, which is not an error. Old bytes might happen to parse
    // as a record, hence the further check with IsValid. If neither form fits, the result is empty
    // and FromPublicData turns the hero down.
    if (bytes.empty()) return GearBar();
    PBGearBar record;
    if (Parse(bytes, record) && GearBar::IsValid(record)) return GearBar(record);
    return GearBar::ParseFromOldByteArray(bytes);
}

}  // namespace

// The other constructor runs first and gives the passive list its size, without which no rolled
// skill could be stored. The rolls come before the cache is computed, so that they count in his
// values. The record starts at the default power and rises if his own is higher.
HeroModel::HeroModel(std::string id, const PBHeroConfig& config) : HeroModel(config) {
    this->id = std::move(id);
    IsNew = true;
    GenMissingPassiveSkills();
    m_powerRecord = AttributeTables::GetHeroDefaultPower(configId);
    UpdateHoerModelCache();
}

// Computes no values: Properties stay empty and the power 0 until somebody calls
// UpdateHoerModelCache. He gets an id of his own, level 1 and no further stars.
HeroModel::HeroModel(const PBHeroConfig& config)
    : id(NewGuid()), configId(config.heroid()), classId(config.classid()) {
    TakeTexts("", "", "");
}

HeroModel::HeroModel(const DBHeroModel& row)
    : id(row.Id),
      configId(row.hero_id),
      level(ReadGrowth(row.hero_level, 1)),
      growthStars(ReadGrowth(row.hero_growthStars, 0)),
      classId(row.hero_classID),
      IsNew(row.hero_isNew),
      Gears(ReadGears(row)),
      m_powerRecord(row.hero_power_records) {
    // Reads class, row and stars, so those must be set already. The cache comes after it, because
    // the values depend on clothes and skills.
    TakeTexts(row.hero_clothesMap, row.hero_initialSkills, row.hero_passiveSkills);
    UpdateHoerModelCache();
}

// Goes by way of the row, so a backup passes the same limits and gets the same replacements as a
// saved hero.
HeroModel::HeroModel(const PBHeroModel& record) : HeroModel(HERO_RECORD.ToRow(record)) {}

// What the texts lack, or tell wrongly, becomes what a new hero of his class has.
void HeroModel::TakeTexts(const std::string& clothes, const std::string& initialSkills,
                          const std::string& passiveSkills) {
    ClothesMap = ReadClothes(clothes);
    // One unknown skin has emptied the whole map by now, so he then gets the first skin of his
    // class for every part below.
    WearMissingClothes();

    if (const auto bar = InitialSkillBar::Parse(initialSkills)) {
        InitialSkills = *bar;
    } else {
        // A text that can't be parsed costs him his chosen skills: places open by his stars, and
        // the first skill of his row goes into place 0.
        UpdateInitialSkillSlot();
        if (const PBHeroConfig* row = config()) InitialSkills.Set(0, Column(row->activeskillids()).Get(0));
    }

    PassiveSkills = ReadIds(passiveSkills);
    const int32_t places = PassiveSkillRules::GetMaxPassiveSkillCount();
    // Only makes the list longer: with 4 places, "501,502," becomes 501, 502, 0, 0. A longer text
    // keeps all its entries here.
    if (PassiveSkillsCount() < places) PassiveSkills.resize(size_t(places));
}

void HeroModel::WearMissingClothes() {
    const PBClassConfig* heroClass = classConfig();
    if (!heroClass) return;
    const auto wear = [this](Part part, const auto& skins) {
        // A part that already has a skin keeps it; otherwise the first one in the class's column
        // is taken.
        if (!ClothesMap.contains(int32_t(part))) ClothesMap[int32_t(part)] = Column(skins).Get(0);
    };
    wear(Part::ARMOR, heroClass->bodyskinpartids());
    wear(Part::HELMET, heroClass->hatskinpartids());
    wear(Part::WEAPON, heroClass->weaponskinpartids());
    wear(Part::OFF_HAND, heroClass->offhandskinpartids());
}

// Keeps the highest power but not the present one, which is computed again on loading. Rune values
// aren't part of the row either and must be given anew through UpdateRuneAttprites.
DBHeroModel HeroModel::ToDBModel() const {
    return {.Id = id,
            .hero_id = configId,
            .hero_level = level,
            .hero_growthStars = growthStars,
            .hero_classID = classId,
            .hero_clothesMap = WriteClothes(ClothesMap),
            .hero_initialSkills = InitialSkills.ToBinary(),
            .hero_passiveSkills = WriteIds(PassiveSkills),
            .hero_isNew = IsNew,
            .hero_gears = {},
            .hero_power_records = m_powerRecord,
            .newGearBarByteString = ToBase64(Gears.ConvertToProtoBuffer().SerializeAsString())};
}

PBHeroModel HeroModel::ConvertToProtoBuffer() const { return HERO_RECORD.ToRecord(ToDBModel()); }

// The row is made without gear, since the bytes may have either form and a failure here must
// reject the hero instead of leaving him bare. An absent id is replaced by a fresh one.
std::shared_ptr<HeroModel> HeroModel::FromPublicData(const PBHeroPublicDataModel& data) {
    std::optional<GearBar> gears = ReadGearsOfOthers(data.hero_gears());
    DBHeroModel row{.Id = data.hero_uuid().empty() ? NewGuid() : data.hero_uuid(),
                    .hero_id = data.heroid(),
                    .hero_level = data.herolevel(),
                    .hero_growthStars = data.herostars(),
                    .hero_classID = data.hero_class_id(),
                    .hero_clothesMap = data.clothes_map(),
                    .hero_initialSkills = data.initial_skill(),
                    .hero_passiveSkills = data.passive_skill()};
    auto hero = std::make_shared<HeroModel>(row);
    if (!hero->IsKnown() || !gears) {
        engine::LogWarning(fmt::format("another player's hero {} can't be read", data.heroid()));
        return nullptr;
    }
    // Unlike TakeTexts this also cuts, so a text with more skills than there are places gains its
    // owner nothing in the values computed below.
    hero->PassiveSkills.resize(size_t(PassiveSkillRules::GetMaxPassiveSkillCount()));
    hero->Gears = *std::move(gears);
    // Before the cache, so that pieces this version doesn't know add no numbers and count for no
    // set.
    hero->Gears.RemoveUnknownGears();
    // The constructor has computed him without gear, so everything is done again now.
    hero->UpdateHoerModelCache();
    return hero;
}

// Sends the stars beyond the first ones, as FromPublicData expects, and no power, which the reader
// computes himself. The gear goes out as plain bytes, not as Base64 like in the row.
PBHeroPublicDataModel HeroModel::GenerateTournamentData(int32_t slotPosition) const {
    PBHeroPublicDataModel data;
    data.set_heroid(configId);
    data.set_herolevel(level);
    data.set_herostars(growthStars);
    data.set_position(std::to_string(slotPosition));
    data.set_clothes_map(WriteClothes(ClothesMap));
    data.set_passive_skill(WriteIds(PassiveSkills));
    data.set_initial_skill(InitialSkills.ToBinary());
    data.set_hero_class_id(classId);
    data.set_hero_gears(Gears.ConvertToProtoBuffer().SerializeAsString());
    data.set_hero_uuid(id);
    return data;
}

}  // namespace game
