#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;
struct GearModel;
struct HeroModel;

struct GearDetailComModel : BaseAlertComModel {
    std::shared_ptr<GearModel> gearModel;  // a sample when nobody has it yet
    bool gearOwner = false;                // somebody has this piece
    bool heroOwner = false;                // and a hero is looked at with it
    bool socialOwner = false;              // of another player
    std::string heroId;                    // who wears it
    std::vector<int32_t> wornSetIds;       // what he wears of its set
    int32_t GearMaxLevel = 0;
    bool opensSet = false;  // before the values
};

// All about one piece of gear: what it gives, its set, its story. Here it is locked, or sold from the bag.
class GearDetailCom : public BaseAlertComponent {
  public:
    using Model = std::shared_ptr<GearDetailComModel>;
    static constexpr const char* OPENS_SET = "OPENS_SET";  // a parameter of its door

    static Model GenDetailComModel(std::shared_ptr<GearModel> gear);  // from the bag
    static Model GenDetailComModel(std::shared_ptr<GearModel> gear, const HeroModel& hero, bool socialPlayer);
    // Of gear that isn't the player's, as it is when it is new or at its highest level. Nothing when there is
    // no such gear.
    static Model GenDetailComModel(int32_t gearId, bool isAtMaxLevel = false);
    static void OpenGearDetailAlert(const Model& model, bool isOverlay);

    void OnActivate() override;
    void OnStart() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void ShowHeader(const GearDetailComModel& shown);
    void ShowInfo(const GearDetailComModel& shown);
    void ShowSet(const GearDetailComModel& shown);
    void OnLockClicked();
    void OnSellClicked();
    void OnSold(Message& message);
};

}  // namespace game
