#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/message_center.h"
#include "battle/battle_controller.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/modes/battle_model.h"
#include "engine/base/trackable.h"
#include "engine/scene/engine.h"
#include "levelmap/pve_result_view_model.h"

namespace game {

// A battle field without pictures. It does for the battle on the screen what the pages do: tells when
// everybody stands, lets new waves in, looks every frame whether a side has fallen, and chooses targets for
// the player.
class SilentField : public engine::Trackable {
  public:
    SilentField(engine::Engine& engine, BattleController& controller)
        : m_engine(engine), m_controller(controller) {
        MessageCenter::AddListener(MessageType::Battle_CommandPackageSended,
                                   MessageEvent::To<&SilentField::OnPackage>(this));
    }
    SilentField(const SilentField&) = delete;
    ~SilentField() { MessageCenter::RemoveListener(this); }

    void Begin() { MessageCenter::SendMessage(TypableMessage(MessageType::Battle_FightBegin)); }
    // Plays until the battle is over or this is true; false when nothing of it happens for an hour.
    bool PlayUntil(const std::function<bool()>& isTrue) {
        for (int frame = 0; frame < 3600 * 4; ++frame) {
            if (isTrue()) return true;
            m_engine.Frame(0.25);
            m_controller.Update();
            if (std::exchange(m_hasNewActors, false))
                MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_NextBracketBegin));
            if (const auto choice = std::exchange(m_choice, nullptr)) Choose(*choice);
        }
        return false;
    }
    bool PlayToTheEnd() {
        return PlayUntil([this] { return result != nullptr; });
    }

    // Answers a choice of targets; whoever stands first by default.
    std::function<int32_t(const ActiveSkillSelectCommand&)> chooses =
        [](const ActiveSkillSelectCommand& choice) {
            return choice.target.empty() ? 0 : choice.target.front();
        };
    int choices = 0;
    int waves = 1;
    std::vector<CommandID> seen;
    std::shared_ptr<const BattleFinishCommand> result;

  private:
    void OnPackage(Message& message) {
        const auto package = message.Get<std::shared_ptr<const CommandPackage>>("Package");
        for (const auto& command : package->commands) {
            seen.push_back(command->GetCommandID());
            if (dynamic_cast<const NextBracketCommand*>(command.get()) ||
                dynamic_cast<const NextHeroRoundCommand*>(command.get())) {
                ++waves;
                m_hasNewActors = true;
            }
            // Both live as long as their package.
            if (const auto* choice = dynamic_cast<const ActiveSkillSelectCommand*>(command.get()))
                m_choice = {package, choice};
            if (const auto* finish = dynamic_cast<const BattleFinishCommand*>(command.get()))
                Finish({package, finish});
        }
    }
    void Finish(std::shared_ptr<const BattleFinishCommand> finish) {
        result = std::move(finish);
        if (result->m_type == BattleType::PVE && result->m_isVictory)
            SendStageVictory(PVEResultViewModel::GenerateViewModel(*result));
    }
    void Choose(const ActiveSkillSelectCommand& choice) {
        ++choices;
        m_controller.OnReleaseCommandComplete(choice.actor->GetID(), chooses(choice), choice.target,
                                              *choice.skillConfig);
    }

    engine::Engine& m_engine;
    BattleController& m_controller;
    bool m_hasNewActors = false;
    std::shared_ptr<const ActiveSkillSelectCommand> m_choice;
};

}  // namespace game
