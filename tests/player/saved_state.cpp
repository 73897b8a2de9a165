#include "tests/player/saved_state.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "player/currency_type.h"
#include "player/timer_record_model.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "storage/db_controller.h"
#include "storage/user_tables.h"

namespace game {
namespace {

// The file may hold more of these tables, or something older in these columns.
const std::set<std::string> NOT_COMPARED = {
    "DBStepReading",  // readings and calls live beside the model
    "DBExtraSteps",
    "DBPaidCall",
    "DBMailModel",                             // letters live beside the model
    "DBKVPair",                                // as does the mark of the backup
    "DBConvertFieldModel",                     // unused
    "DBDailyHealthModel.coldDownNeedSeconds",  // a break goes on while the game is closed
    "DBDailyHealthModel.lastColdDownCheckTime",
    "DBPetModel.isNew",  // marks of news go in memory only
    "DBPetModel.banEvolveBadge",
    "DBPetFragmentModel.isNew",
    "DBSettingModel.BGM",               // the music that plays, saved with the next change of a setting
    "DBStoreItemModel.owned",           // marked anew whenever the shop is looked at
    "DBTournamentModel.maxPower",       // comes again from his heroes, who keep their own
    "DBTutorialModel.TutorialChapter",  // a lesson that has just begun begins again
    "DBTutorialModel.TutorialStep",
    "DBUserModel.AndroidAdId",  // told to the server anew when the file lacks them
    "DBUserModel.FbId",
};

// Each value in a file by its place, such as "DBHeroModel 7.hero_level".
using Values = std::map<std::string, std::string>;

// What comes back with time is saved with its timer, sooner or later: until then neither is.
void ForgetWhatTimeHasBrought(Values& inFile, Values& inMemory) {
    const std::string timers = "DBTimerRecordModel ", end = ".checkTime";
    std::vector<std::string> brought = {timers};
    for (const auto& [place, time] : inMemory) {
        if (!place.starts_with(timers) || !place.ends_with(end) || inFile[place] == time) continue;
        const std::string type = place.substr(timers.size(), place.size() - timers.size() - end.size());
        brought.push_back(type == std::to_string(TimerTypes::STAMINA_RECOVERY)
                              ? fmt::format("DBCurrencyQuantity {}.earned", +CurrencyType::STAMINA)
                          : type == std::to_string(TimerTypes::ACTION_POINT_RECOVERY)
                              ? fmt::format("DBCurrencyQuantity {}.earned", +CurrencyType::ACTION_POINT)
                              : fmt::format("DBCurrencyGeneratorModel {}_", type));
    }
    // Its new day begins again with the next look at it.
    const std::string arenaDay = "DBTournamentModel DBTournamentModel.asyncTime";
    if (inFile[arenaDay] != inMemory[arenaDay]) brought.push_back("DBTournamentModel ");
    for (Values* values : {&inFile, &inMemory})
        std::erase_if(*values, [&](const auto& value) {
            return std::ranges::any_of(brought,
                                       [&](const auto& each) { return value.first.starts_with(each); });
        });
}

Values ReadFile(const std::string& userId) {
    Values values;
    UserTables::ForEach([&]<class Row>() {
        if (NOT_COMPARED.contains(Row::TABLE)) return;
        const auto rows = DBController::QueryAll<Row>(userId);
        ASSERT_TRUE(rows) << rows.GetError().message;
        for (const Row& row : *rows) {
            const std::string place = fmt::format("{} {}", Row::TABLE, Describe(ROW_COLUMNS<Row>[0], &row));
            for (const RowColumn& column : ROW_COLUMNS<Row>)
                if (const std::string name = fmt::format("{}.{}", Row::TABLE, column.name);
                    !NOT_COMPARED.contains(name))
                    values[fmt::format("{}.{}", place, column.name)] = Describe(column, &row);
        }
    });
    return values;
}

}  // namespace

std::string Describe(const RowColumn& column, const void* row) {
    const void* value = static_cast<const char*>(row) + column.offset;
    switch (column.kind) {
        case ColumnKind::Int32:
            return fmt::to_string(*static_cast<const int32_t*>(value));
        case ColumnKind::UInt32:
            return fmt::to_string(*static_cast<const uint32_t*>(value));
        case ColumnKind::Int64:
            return fmt::to_string(*static_cast<const int64_t*>(value));
        case ColumnKind::Bool:
            return fmt::to_string(*static_cast<const bool*>(value));
        case ColumnKind::Real:
            return fmt::to_string(*static_cast<const double*>(value));
        case ColumnKind::Text:
            return *static_cast<const std::string*>(value);
        case ColumnKind::Blob: {
            const auto& bytes = static_cast<const Blob*>(value)->bytes;
            return {bytes.begin(), bytes.end()};
        }
    }
    return {};
}

void ExpectSaved(const UserModel& model) {
    Values inFile = ReadFile(model.Id);
    {
        const FullSaveScope scope(model.Id);
        EmptyDB(model);
        ASSERT_TRUE(SaveDB(model));
    }
    Values inMemory = ReadFile(model.Id);
    ForgetWhatTimeHasBrought(inFile, inMemory);
    std::string unsaved;
    for (const auto& [place, value] : inMemory) {
        const auto old = inFile.extract(place);
        if (old.empty())
            unsaved += fmt::format("\n{} is {}, and nowhere in the file", place, value);
        else if (old.mapped() != value)
            unsaved += fmt::format("\n{} is {}, in the file {}", place, value, old.mapped());
    }
    for (const auto& [place, value] : inFile)
        if (!place.starts_with("DBStepActivity"))  // the model begins with the last days
            unsaved += fmt::format("\n{} is gone, in the file still {}", place, value);
    if (!unsaved.empty()) ADD_FAILURE() << "a rule forgot to save, or the test to Keep():" << unsaved;
}

}  // namespace game
