#pragma once
#include <cstdint>
#include <memory>

#include "ui/base_view.h"

namespace game {

enum class MessageType : int32_t;
struct GearModel;

// One piece of gear with all that it gives, beside the others that a hero could wear.
class HeroChoiceGearProfileView : public BaseView {
  public:
    // Shows that there is none without one; with showMaxLevel, what it can become. Beside a piece that is
    // worn, its values tell what would be won and lost.
    void UpdateContent(std::shared_ptr<GearModel> orgGearModel, bool showMaxLevel,
                       const GearModel* worn = nullptr);

    void OnActivate() override;

  private:
    void ShowPiece(const GearModel& gear, bool showMaxLevel, const GearModel* worn);
    void Tell(MessageType clicked);

    std::shared_ptr<GearModel> m_gearModel;  // as it is, also while its best is shown
};

}  // namespace game
