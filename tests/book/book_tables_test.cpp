// What the collection book relies on in the game's own tables.
#include <map>
#include <set>

#include "book/book_controller.h"
#include "book/book_quests.h"
#include "player/currency_type.h"
#include "proto/book_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

class BookTablesTest : public PackedContent {};

TEST_F(BookTablesTest, EveryHeroPetAndPieceOfGearHasItsPage) {
    for (const auto& hero : GetAllConfigs<PBHeroConfig>())
        EXPECT_FALSE(BookQuests::GetHeroQuests(hero.heroid()).empty()) << hero.heroid();
    for (const auto& pet : GetAllConfigs<PBPetConfig>())
        EXPECT_FALSE(BookQuests::GetPetQuests(pet.petid()).empty()) << pet.petid();
    for (const auto& gear : GetAllConfigs<PBGearConfig>())
        EXPECT_GT(BookController::GetGearBookId(gear.gearid()), 0) << gear.gearid();
    for (const int32_t collection : {1, 2, 3})
        EXPECT_FALSE(BookQuests::GetBookPreQuestByType(BookQuestType::GetQuest(collection)).empty());
}

TEST_F(BookTablesTest, QuestsStandInChainsAndSayWhatTheyAskFor) {
    for (const auto& quest : GetAllConfigs<PBBookQuestConfig>()) {
        const int32_t id = quest.bookquestid();
        if (const auto* next = GetConfig<PBBookQuestConfig>(quest.nextquestid()))
            EXPECT_EQ(next->prequestid(), id);
        const std::string text = BookQuests::GetBookQuestDesc(quest);
        EXPECT_EQ(text.find_first_of("{}"), std::string::npos) << text;
        EXPECT_EQ(text.find("book.quest"), std::string::npos) << text;
        EXPECT_EQ(text.find("hero."), std::string::npos) << text;
        EXPECT_GT(BookQuests::GetBookQuestTargetValue(quest), 0) << id;
    }
}

TEST_F(BookTablesTest, TenLevelsOfEachCollectionBringAllPrivileges) {
    std::map<int32_t, CustomDouble> points;
    for (const auto& quest : GetAllConfigs<PBBookQuestConfig>())
        for (const auto& [currency, amount] : BookQuests::GetRewards(quest)) points[currency] += amount;

    std::set<int32_t> types;
    std::map<int32_t, int32_t> sums;  // of what the highest levels have in force
    for (const int32_t collection : {1, 2, 3}) {
        int levels = 0, before = 0;
        for (const auto* level : BookController::GetCollectionList()) {
            if (level->collectiontype() != collection) continue;
            ++levels;
            EXPECT_EQ(level->collectionid(), collection * 100 + levels);
            EXPECT_GT(level->bookpoint(), before);
            before = level->bookpoint();
            ExpectText(fmt::format("book.privilege.level.{}", levels));
            for (const auto& entry : Column(level->privilegeids())) {
                const auto* privilege = GetConfig<PBPrivilegeConfig>(entry.value());
                types.insert(privilege->privilegetypeid());
                if (levels == 10)
                    sums[privilege->privilegetypeid()] += Column(privilege->privilegeparametera()).Get(0);
                const std::string text = BookController::GetPrivilegeDesc(entry.value(), "#40FF40");
                EXPECT_NE(text.find("#40FF40"), std::string::npos) << text;
            }
        }
        EXPECT_EQ(levels, 10);
        EXPECT_LE(before, points[CurrencyType::HERO_COLLECT_POINT + collection - 1])
            << "his quests don't lead to the top";
    }
    EXPECT_EQ(types.size(), 16u);
    // The tables of levels and stars have no more rows.
    EXPECT_EQ(sums[PrivilegeType::HERO_LEVEL], 20);
    EXPECT_EQ(sums[PrivilegeType::PET_LEVEL], 20);
    EXPECT_EQ(sums[PrivilegeType::GEAR_LEVEL], 10);
    EXPECT_EQ(sums[PrivilegeType::GEAR_STAR], 1);
}

}  // namespace
}  // namespace game
