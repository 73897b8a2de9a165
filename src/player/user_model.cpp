#include "player/user_model.h"

#include <algorithm>
#include <limits>

#include "account/social_accounts.h"
#include "app/app_clock.h"
#include "app/texts.h"
#include "engine/base/text_values.h"
#include "heroes/hero_controller.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/stored_features.h"
#include "proto/heroes_config.pb.h"
#include "proto/player_config.pb.h"
#include "storage/config_access.h"
#include "storage/rows/settings_rows.h"

namespace game {
namespace {

constexpr int32_t FIRST_BAG_SIZE = 30;

// The face of a player who hasn't chosen one.
std::string GetDefaultAvatar() {
    const auto* hero = GetConfig<Torvane::Game::PBHeroConfig>(HeroController::FIRST_HERO);
    const auto* avatar =
        hero ? GetConfig<Torvane::Game::PBPlayerAvatarConfig>(hero->playeravatarid()) : nullptr;
    return avatar ? avatar->playeravatarresourcename() : "";
}

// Files from before a bag was there have no places for it, and damaged ones may have any number.
int32_t ReadBagSize(int32_t places) {
    constexpr int32_t LARGEST = 1'000'000;
    return places > 0 ? std::min(places, LARGEST) : FIRST_BAG_SIZE;
}

}  // namespace

UserModel::UserModel(const std::string& id, const std::string& shortId)
    : ownFlags(std::make_unique<FlagModel>()), flagModel(*ownFlags) {
    Id = id;
    this->shortId = shortId;
    userName = GetText("setting.account.defualtname");
    userLevel = 1;
    ABTestFlag = 1;
    MaxGearpackSlotNum = FIRST_BAG_SIZE;
    MaxRunePackageNum = FIRST_BAG_SIZE;
    for (const StoredFeature* feature : STORED_FEATURES)
        if (feature->begin) feature->begin(*this);
}

UserModel::~UserModel() = default;

CustomDouble UserModel::GetUserExp() const {
    const CurrencyQuantity* experience = currencyProperty.Find(CurrencyType::EXP);
    return experience ? experience->Earned : CustomDouble();
}

DBUserModel UserModel::ToDBModel() const {
    DBUserModel row = *this;
    if (row.userProfileImage.empty()) row.userProfileImage = GetDefaultAvatar();
    row.userLevel = UserLevel();
    row.m_BindedSNSUsers = WriteSNSUsers(BindedSNSUsers);
    row.m_BindedSNSPlantforms = WriteSNSPlatforms(BindedSNSPlantforms);
    row.ownedSkins = WriteBarList(OwnedSkins);
    row.claimedBookCollections = WriteBarList(ClaimedBookCollections);
    row.BackupTimeServerUTC = AppClock::FormatDateTimeToString(BackupTimeServerUTC);
    row.exploreStoreLastRefreshTime = AppClock::FormatDateTimeToString(exploreStoreLastRefreshTime);
    row.GachaStoreLastRefreshTime = AppClock::FormatDateTimeToString(GachaStoreLastRefreshTime);
    return row;
}

void UserModel::Fill(const DBUserModel& row) {
    static_cast<DBUserModel&>(*this) = row;
    if (ABTestFlag == 0) ABTestFlag = 1;
    for (int32_t* places : {&MaxGearpackSlotNum, &MaxRunePackageNum}) *places = ReadBagSize(*places);
    ReadSNSUsers(row.m_BindedSNSUsers, BindedSNSUsers);
    ReadSNSPlatforms(row.m_BindedSNSPlantforms, BindedSNSPlantforms);
    OwnedSkins = ReadBarList(row.ownedSkins);
    ClaimedBookCollections = ReadBarList(row.claimedBookCollections);
    BackupTimeServerUTC = DateTime::ParseOrMin(row.BackupTimeServerUTC);
    exploreStoreLastRefreshTime = DateTime::ParseOrMin(row.exploreStoreLastRefreshTime);
    GachaStoreLastRefreshTime = DateTime::ParseOrMin(row.GachaStoreLastRefreshTime);
}

std::string WriteBarList(const std::vector<int32_t>& ids) {
    std::string text;
    for (const int32_t id : ids) text += std::to_string(id) + "|";
    return text;
}

std::vector<int32_t> ReadBarList(const std::string& text) {
    std::vector<int32_t> ids;
    for (const std::string_view piece : engine::Split(text, '|'))
        if (const auto id = engine::ReadNumber<int>(engine::Trim(piece))) ids.push_back(*id);
    return ids;
}

}  // namespace game
