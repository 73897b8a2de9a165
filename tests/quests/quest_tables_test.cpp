// What the rules of quests rely on in the game's own table.
#include <map>
#include <set>

#include "app/date_time_util.h"
#include "player/currency_type.h"
#include "proto/quests_config.pb.h"
#include "quests/pass_model.h"
#include "quests/quest_model.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using Torvane::Game::PBQuestConfig;
using Torvane::Game::PBSeasonpassConfig;

using QuestTablesTest = PackedContent;

TEST_F(QuestTablesTest, EveryQuestComesCanBeDoneAndHasItsTexts) {
    const std::set<int32_t> standStill{6, 7, 13, 14, 15};
    int mainChains = 0;
    for (const PBQuestConfig& quest : GetAllConfigs<PBQuestConfig>()) {
        const int32_t id = quest.questid();
        const bool isMain = quest.questtypeid() == QuestKind::NORMAL_QUEST;
        // A main quest with no quest before it heads a chain. New levels hand out no main quests,
        // as quests_test.cpp expects, so a head must already fit a new player.
        if (isMain && quest.prequestid() == 0) {
            ++mainChains;
            EXPECT_EQ(quest.minplayerlevel(), 1) << id << " would never come";
        }
        if (!isMain) {
            EXPECT_GT(quest.minplayerlevel(), 1) << id << " would come with the first start";
            EXPECT_EQ(quest.prequestid(), 0) << id << " would wait for ever";
            EXPECT_GE(quest.maxplayerlevel(), 999) << id << " would come back with each second level";
        }
        EXPECT_FALSE(standStill.contains(quest.questconditiontype())) << id << " can't be done";
        EXPECT_GT(quest.questrewardplayerexp(), 0) << id;
        // Ids and amounts are two lists read by the same index, so a longer one would have entries
        // without a partner.
        EXPECT_EQ(quest.questrewardcurrencyids_size(), quest.questrewardcurrencynum_size()) << id;
        for (const char* key : {"quest.item.name.", "quest.item.desc."}) ExpectText(key + std::to_string(id));
    }
    EXPECT_EQ(mainChains, 10);
}

// Whole numbers above 1, which texts may write in words, in their order.
std::vector<int> ReadNumbers(std::string text) {
    // "10,000" has to read as 10000. Two numbers parted by nothing but a comma would run together:
    // "3,5" gives 35.
    std::erase(text, ',');
    std::vector<int> numbers;
    for (size_t i = 0; i < text.size();) {
        // At a character that isn't a digit, end equals i, so nothing is taken and the scan moves
        // on by one. For "Win 12" it steps over four characters and then takes 12; the search
        // finds no end after the last digit, and min turns that into the text's size.
        const size_t end = std::min(text.find_first_not_of("0123456789", i), text.size());
        if (end > i) numbers.push_back(std::stoi(text.substr(i, end - i)));
        i = end + 1;
    }
    std::erase(numbers, 1);
    std::ranges::sort(numbers);
    return numbers;
}

TEST_F(QuestTablesTest, TextsAskForWhatCounts) {
    using L = LanguageInfo;
    for (const L& language : {L::English, L::Japanese, L::Korean, L::Chinese_Hans, L::Chinese_Hant}) {
        LocalizationService::Instance().SetLanguage(language);
        for (const PBQuestConfig& quest : GetAllConfigs<PBQuestConfig>()) {
            const std::string text =
                LocalizationService::Instance().Get(fmt::format("quest.item.desc.{}", quest.questid()));
            std::vector<int> counted{quest.questparametera(), quest.questparameterb()};
            std::erase_if(counted, [](int number) { return number <= 1; });
            std::ranges::sort(counted);
            // Parameter A of this condition is a stage's id and not an amount, and a text with a
            // brace has a place to be filled in, so neither is compared by its numbers.
            const bool isStage = quest.questconditiontype() == QuestCondition::PASS_SPECIAL_STAGE;
            if (!isStage && text.find('{') == std::string::npos)
                EXPECT_EQ(ReadNumbers(text), counted) << quest.questid() << ": " << text;
        }
    }
}

TEST_F(QuestTablesTest, SeasonsFollowEachOtherAndTheirQuestsLeadToTheTop) {
    std::string end;
    for (const auto& season : GetAllConfigs<PBSeasonpassConfig>()) {
        const DateTime next = DateTimeUtil::ParseToLocalDate(season.starttime());
        // Needs the table to list its seasons in order of time. An end on 27 February of a common
        // year asks for a start on 1 March; the first season has nothing to be measured against.
        if (!end.empty())
            EXPECT_EQ((next - DateTimeUtil::ParseToLocalDate(end)).TotalDays(), 2)
                << "to claim the gifts before season " << season.seasonpassid();
        end = season.endtime();
        ASSERT_EQ(season.rewardgroupids_size(), 3);
        for (const auto& group : season.rewardgroupids()) {
            PassModel pass;
            pass.GroupId = group.value();
            EXPECT_EQ(pass.GetRewardConfigs().size(), size_t(PassDefines::MAX_LEVEL));
        }
    }
    // Compared as text, which works since dates begin with the year: "2040-01-01" is greater than
    // "2040", "2039-12-31" is less. An empty table fails here too, as end stays empty.
    EXPECT_GE(end, "2040");

    std::map<int32_t, int32_t> points;  // by kind of quest
    for (const PBQuestConfig& quest : GetAllConfigs<PBQuestConfig>())
        for (int i = 0; i < quest.questrewardcurrencyids_size(); ++i)
            if (quest.questrewardcurrencyids(i).value() == CurrencyType::PASS_POINT)
                points[quest.questtypeid()] += quest.questrewardcurrencynum(i).value();
    constexpr int DAYS = 59 - 7,
                  WEEKS = 8;  // the shortest season, a week before its end; weeks begin on Monday
    // 52 days touch at least 8 weeks, as 7 weeks hold only 49 days. With five daily quests of 17
    // points, as season_test.cpp counts them, the days alone give 52 * 85 = 4420.
    EXPECT_GE(DAYS * points[QuestKind::PASS_DAILY_QUEST] + WEEKS * points[QuestKind::PASS_WEEKLY_QUEST],
              PassDefines::MAX_LEVEL * PassDefines::PER_LEVEL_POINT);
}

}  // namespace
}  // namespace game
