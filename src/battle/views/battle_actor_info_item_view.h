#pragma once
#include <string>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace game {

class BaseActorModel;
class BuffViewModel;
struct IBaseCommand;

// What stands below a fighter: his level, his health, and the buffs that he has. Numbers and words rise above
// him.
class BattleActorInfoItemView : public BaseView {
  public:
    void InitContent(const BaseActorModel& actor);
    void ShowHealth(double current, double max);
    void UpdateBuffContent(const BuffViewModel& buffs);
    // Whatever of a command is worth a number or a word.
    void ShowCommand(const IBaseCommand& command);

  private:
    enum class Look { Damage, Critical, Dodge, Heal, Shield };

    void SetComponentObject(Look look, double amount, const std::string& desc);
    void ShowWord(const char* key);
    engine::Routine Rise(engine::Ref<engine::Node> number, Look look, int place);

    int m_rising = 0;  // at this moment: each stands above the one before
};

}  // namespace game
