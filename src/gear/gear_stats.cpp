#include "gear/gear_stats.h"

#include <algorithm>

#include "account/profile_updates.h"
#include "app/base64.h"
#include "app/guid.h"
#include "app/message_center.h"
#include "engine/base/log.h"
#include "engine/scene/engine.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_storage.h"
#include "net/parse.h"
#include "player/stored_rows.h"
#include "player/user_storage.h"
#include "proto/gear_config.pb.h"
#include "proto/gear_records.pb.h"
#include "storage/config_access.h"
#include "storage/rows/gear_rows.h"

namespace game {
namespace {

using Torvane::Game::PBGearRandomPackageModel;
using Torvane::Game::PBServerGearStatsModel;

constexpr int ATTEMPTS = 3;
constexpr double SECONDS_BETWEEN = 3;

// Rare and legendary gear.
bool IsCounted(int32_t quality) { return quality == 2 || quality == 4; }

}  // namespace

GearStatsModel::GearStatsModel(std::string instanceId, int32_t configId, Attributes attributes)
    : InstanceID(std::move(instanceId)), ConfigId(configId), RandomAttribute(std::move(attributes)) {}

GearStatsModel::GearStatsModel(const DBGearStatsModel& row) : InstanceID(row.uuid), ConfigId(row.gear_id) {
    auto attributes = std::make_shared<PBGearRandomPackageModel>();
    const auto bytes = FromBase64(row.gear_random_attribute_ids);
    if (bytes && Parse(*bytes, *attributes)) RandomAttribute = attributes;
}

GearStatsModel::GearStatsModel(const Torvane::Game::PBGearStatsModel& record)
    : InstanceID(GuidFromBytes(record.id())), ConfigId(record.configid()) {
    if (record.has_random_attribute())
        RandomAttribute = std::make_shared<PBGearRandomPackageModel>(record.random_attribute());
}

DBGearStatsModel GearStatsModel::ToDBModel() const {
    return {.uuid = InstanceID,
            .gear_id = ConfigId,
            .gear_random_attribute_ids =
                RandomAttribute ? ToBase64(RandomAttribute->SerializeAsString()) : std::string()};
}

Torvane::Game::PBGearStatsModel GearStatsModel::ConvertToProtoBuffer() const {
    Torvane::Game::PBGearStatsModel record;
    record.set_id(GuidToBytes(InstanceID));
    record.set_configid(ConfigId);
    PBGearRandomPackageModel* attributes = record.mutable_random_attribute();
    if (RandomAttribute) *attributes = *RandomAttribute;
    return record;
}

std::shared_ptr<GearModel> GearStats::MakeGear(int32_t gearId) {
    const auto* config = GetConfig<Torvane::Game::PBGearConfig>(gearId);
    if (!config) {
        engine::LogError("there is no gear " + std::to_string(gearId));
        return nullptr;
    }
    GearStatsModel* latest = IsCounted(config->gearqualitylevel()) ? GetGearStatsInfo(gearId) : nullptr;
    if (latest && !player<GearController>().FindGearModelWithEquipped(latest->InstanceID)) {
        if (!latest->RandomAttribute) latest->RandomAttribute = std::make_shared<PBGearRandomPackageModel>();
        return std::make_shared<GearModel>(gearId, latest->InstanceID, latest->RandomAttribute);
    }

    const auto gear = std::make_shared<GearModel>(gearId, NewGuid());
    if (!IsCounted(config->gearqualitylevel())) return gear;
    if (latest)
        *latest = GearStatsModel(gear->InstanceID, gearId, gear->randomAttribute);
    else
        model().GearStatsList.push_back(
            std::make_shared<GearStatsModel>(gear->InstanceID, gearId, gear->randomAttribute));
    SaveGearStats();
    return gear;
}

void GearStats::DeleteGearStatsInfo(const std::string& instanceId) {
    auto& list = model().GearStatsList;
    const auto found =
        std::ranges::find_if(list, [&](const auto& latest) { return latest->InstanceID == instanceId; });
    if (found == list.end()) return;
    list.erase(found);
    SaveGearStats();
}

GearStatsModel* GearStats::GetGearStatsInfo(int32_t configId) const {
    const auto& list = model().GearStatsList;
    const auto found =
        std::ranges::find_if(list, [&](const auto& latest) { return latest->ConfigId == configId; });
    return found == list.end() ? nullptr : found->get();
}

void GearStats::SaveGearStats() {
    m_gearStatsChanged = true;
    SaveGearStatsRows(model());
}

void GearStats::CheckGearStatsData() {
    if (!std::exchange(m_gearStatsChanged, false)) return;
    model().ToUploadGearStatsData = true;
    SaveUserModelOnly(model());
    m_upload.Stop();
    m_upload = engine::Engine::Current().GetRoutines().Start(UploadGearStatsData(this, true));
}

void GearStats::ResumeUpload() {
    if (!model().ToUploadGearStatsData || IsUploading()) return;
    m_upload = engine::Engine::Current().GetRoutines().Start(UploadGearStatsData(this, false));
}

engine::Routine GearStats::UploadGearStatsData(engine::Ref<GearStats> self, bool showLoading) {
    PBServerGearStatsModel list;
    WriteRecords(self->model().GearStatsList, list.mutable_gearstatslist());
    const std::string bytes = list.SerializeAsString();

    for (int attempt = 0; attempt < ATTEMPTS; ++attempt) {
        if (attempt > 0) co_await engine::Seconds(SECONDS_BETWEEN);
        const auto answer = std::make_shared<std::optional<bool>>();
        ProfileUpdates::MemberUpdate_PartialData(
            showLoading, bytes, [answer](const Response& response) { *answer = response.isSuccess; });
        co_await engine::Until([answer] { return answer->has_value(); });
        if (!self) co_return;
        if (!**answer) continue;
        self->model().ToUploadGearStatsData = false;
        SaveUserModelOnly(self->model());
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_MemberUpdate_PartialDataSuccessed));
        co_return;
    }
}

void GearStats::UpdateGearStatsData(UserModel& model, const std::string& gearStatsData) {
    PBServerGearStatsModel list;
    if (!Parse(gearStatsData, list)) return engine::LogWarning("the server's list of gear can't be read");
    ReadRecords(list.gearstatslist(), model.GearStatsList);
}

}  // namespace game
