#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/scene/routine.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBGearRandomPackageModel;
class PBGearStatsModel;
}  // namespace Torvane::Game

namespace game {

struct DBGearStatsModel;
struct GearModel;

// The latest piece of one kind of gear, with what it had drawn.
struct GearStatsModel {
    using Attributes = std::shared_ptr<const Torvane::Game::PBGearRandomPackageModel>;

    std::string InstanceID;
    int32_t ConfigId = 0;
    Attributes RandomAttribute;

    GearStatsModel(std::string instanceId, int32_t configId, Attributes attributes);
    explicit GearStatsModel(const DBGearStatsModel& row);
    explicit GearStatsModel(const Torvane::Game::PBGearStatsModel& record);
    DBGearStatsModel ToDBModel() const;
    Torvane::Game::PBGearStatsModel ConvertToProtoBuffer() const;
};

// For rare and legendary gear the server knows the player's latest piece of each kind. Whoever goes back to
// an older save, and so loses a piece, finds the same one again instead of drawing until he likes what he
// gets.
class GearStats : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // A new piece for the bag; nothing when there is no such gear.
    std::shared_ptr<GearModel> MakeGear(int32_t gearId);
    // A piece was sold: its like is drawn anew.
    void DeleteGearStatsInfo(const std::string& instanceId);

    // Tells the server if anything has changed since it was told last. If that fails, it is told again a few
    // times, and then once more when the game starts anew.
    void CheckGearStatsData();
    // Goes on with what the last launch didn't finish.
    void ResumeUpload();
    bool IsUploading() const { return m_upload.IsRunning(); }
    // Takes over what the server kept, with its copy of the player.
    static void UpdateGearStatsData(UserModel& model, const std::string& gearStatsData);

  private:
    GearStatsModel* GetGearStatsInfo(int32_t configId) const;
    void SaveGearStats();
    static engine::Routine UploadGearStatsData(engine::Ref<GearStats> self, bool showLoading);

    bool m_gearStatsChanged = false;
    engine::RoutineHandle m_upload;
};

}  // namespace game
