#include "account/backup_mark.h"

#include "app/file_util.h"
#include "proto/user_record.pb.h"
#include "storage/db_controller.h"
#include "storage/rows/player_rows.h"

namespace game {
namespace {

constexpr const char* KEY = "backupMark";

}  // namespace

std::string BackupMark::Of(const Torvane::Game::PBServerGameDataModel& backup) {
    return HashUtil::CalculateMD5OfText(backup.data());
}

std::string BackupMark::Read(const std::string& userId) {
    const auto pairs = DBController::QueryAll<DBKVPair>(userId);
    if (!pairs) return "";
    const auto found = std::ranges::find(*pairs, KEY, &DBKVPair::key);
    return found == pairs->end() ? "" : found->value;
}

void BackupMark::Write(const std::string& userId, const std::string& mark) {
    (void)DBController::UpdateOrInsert(userId, DBKVPair{KEY, mark});
}

}  // namespace game
