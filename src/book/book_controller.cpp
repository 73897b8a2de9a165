#include "book/book_controller.h"

#include <algorithm>
#include <utility>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "player/currency_type.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/db_controller.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t POINTS = CurrencyType::HERO_COLLECT_POINT - 1;  // the currencies stand in a row
constexpr int32_t UNKNOWN = -1;
constexpr int32_t LEVELS_A_COLLECTION = 100;  // ids 101, 102 … stand for the levels 1, 2 …

int32_t FindCollection(int32_t privilegeType) {
    if (privilegeType > 30) return BookCollectionType::GEAR;
    return privilegeType > 20 ? BookCollectionType::PET : BookCollectionType::HERO;
}

}  // namespace

void BookController::Init() {
    MessageCenter::AddListener(MessageType::Model_CurrencyChanged,
                               MessageEvent::To<&BookController::OnCurrencyChanged>(this));
}

// ---------------------------------------------------------------------------------------------------- levels

CustomDouble BookController::GetCollectionPoint(int32_t type) const {
    if (!BookCollectionType::IsOne(type)) return 0;
    return player<Wallet>().GetCurrencyCount(POINTS + type);
}

int32_t BookController::GetCurrentCollectionId(int32_t type) const {
    if (!BookCollectionType::IsOne(type)) return 0;
    if (std::exchange(m_tables, ConfigTables::GetGeneration()) != m_tables) m_levels.fill(UNKNOWN);
    int32_t& level = m_levels[size_t(type - 1)];
    if (level == UNKNOWN) level = CalculateCollectionId(type);
    return level;
}

std::vector<const BookController::Level*> BookController::GetCollectionList() {
    std::vector<const Level*> levels;
    for (const Level& level : GetAllConfigs<PBCollectionConfig>()) levels.push_back(&level);
    std::ranges::sort(levels, {}, [](const Level* level) { return level->collectionid(); });
    return levels;
}

int32_t BookController::CalculateCollectionId(int32_t type) const {
    const CustomDouble points = GetCollectionPoint(type);
    int32_t reached = 0;
    for (const Level* level : GetCollectionList()) {
        if (level->collectiontype() != type) continue;
        if (points < level->bookpoint()) break;
        reached = level->collectionid();
    }
    return reached;
}

const BookController::Level* BookController::GetNextCollectionConfig(int32_t collectionId, int32_t type) {
    for (const Level* level : GetCollectionList())
        if (level->collectiontype() == type && level->collectionid() > collectionId) return level;
    return nullptr;
}

void BookController::OnCurrencyChanged(Message& message) {
    const int32_t type = message.Get<int32_t>("int") - POINTS;
    if (!BookCollectionType::IsOne(type)) return;
    m_levels[size_t(type - 1)] = CalculateCollectionId(type);
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Collection_Point_Update, this));
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Privilege_Rewards_Update, this)
                                   .Add(Identifies::BOOK_COLLECTION_TYPE, type));
}

// ------------------------------------------------------------------------------------------- how they look

std::string BookController::GetPointIconName(int32_t type) {
    return UserTexts::GetCurrencyIcon(BookCollectionType::IsOne(type) ? POINTS + type : 0);
}

// Two levels share a badge.
std::string BookController::GetCollectionIconName(int32_t collectionId, int32_t type) const {
    static constexpr const char* WORDS[] = {"hero", "pet", "equip"};
    const char* word = BookCollectionType::IsOne(type) ? WORDS[type - 1] : "";
    if (collectionId < 1) return fmt::format("badge_{}_01_gray", word);
    const int32_t rank = (collectionId % LEVELS_A_COLLECTION + 1) / 2;
    return fmt::format("badge_{}_0{}{}", word, rank,
                       GetCurrentCollectionId(type) < collectionId ? "_gray" : "");
}

std::string BookController::GetCollectionName(int32_t collectionId, int32_t type) {
    static constexpr const char* KEYS[] = {"book.collection.name.hero", "book.collection.name.pet",
                                           "book.collection.name.gear"};
    const std::string name = BookCollectionType::IsOne(type) ? GetText(KEYS[type - 1]) : "";
    if (collectionId < 1) return name;
    return GetText("book.collection.name.level", name, GetCollectionLevelText(collectionId));
}

std::string BookController::GetCollectionLevelText(int32_t collectionId) {
    if (collectionId < 1) return "";
    return GetText(fmt::format("book.privilege.level.{}", collectionId % LEVELS_A_COLLECTION));
}

// ------------------------------------------------------------------------------------------------ privileges

std::vector<const PBPrivilegeConfig*> BookController::FindPrivilege(int32_t privilegeType) const {
    std::vector<const PBPrivilegeConfig*> found;
    const auto* level = GetConfig<PBCollectionConfig>(GetCurrentCollectionId(FindCollection(privilegeType)));
    if (!level) return found;
    for (const IntEntry& entry : Column(level->privilegeids())) {
        const auto* privilege = GetConfig<PBPrivilegeConfig>(entry.value());
        if (privilege && privilege->privilegetypeid() == privilegeType) found.push_back(privilege);
    }
    return found;
}

int32_t BookController::GetSumOfPrivileges(int32_t privilegeType) const {
    int32_t sum = 0;
    for (const PBPrivilegeConfig* privilege : FindPrivilege(privilegeType))
        sum += Column(privilege->privilegeparametera()).Get(0);
    return sum;
}

std::string BookController::GetPrivilegeDesc(int32_t privilegeId, const std::string& color) {
    return GetText(fmt::format("book.privilege.desc.{}", privilegeId), color);
}

// --------------------------------------------------------------------------------------------- pages of gear

int32_t BookController::GetGearBookId(int32_t gearId) {
    for (const auto& page : GetAllConfigs<PBGearBookConfig>())
        for (const IntEntry& entry : Column(page.samenamegearid()))
            if (entry.value() == gearId) return page.gearbookid();
    return 0;
}

void BookController::CheckAndUnlockGearBook(int32_t gearId) {
    const int32_t bookId = GetGearBookId(gearId);
    if (bookId < 1 || std::ranges::count(model().OwnedGearBooks, bookId)) return;
    model().OwnedGearBooks.push_back(bookId);
    (void)DBController::UpdateOrInsert(model().Id, DBGearBookModel::ConvertToDBModel(bookId));
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Collection_Quest_Update)
                                   .Add(Identifies::BOOK_COLLECTION_TYPE, int32_t(BookCollectionType::GEAR)));
}

}  // namespace game
