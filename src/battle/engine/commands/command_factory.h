#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "battle/engine/commands/base_command.h"

namespace game {

// What one step has decided, in the order in which it is to be shown.
struct CommandPackage {
    std::vector<std::unique_ptr<const IBaseCommand>> commands;
    // Whoever holds the package keeps the actors that its commands name.
    std::shared_ptr<const void> actors;
};

// Collects what happens in a battle and sends it, step by step, to whoever shows it.
class CommandFactory {
  public:
    using Receiver = std::function<void(std::shared_ptr<const CommandPackage>)>;

    explicit CommandFactory(std::shared_ptr<const void> actors) : m_actors(std::move(actors)) {}
    void SetReceiver(Receiver receiver) { m_receiver = std::move(receiver); }

    // Pack<AttackCommand>(actor, targets, isActive)
    template <class Command, class... Args>
    void Pack(Args&&... args) {
        PackCommand(std::make_unique<Command>(std::forward<Args>(args)...));
    }
    void PackCommand(std::unique_ptr<const IBaseCommand> command);
    int GetPackCount() const { return m_package ? int(m_package->commands.size()) : 0; }
    // Sends what has been collected; nothing when nothing was packed since the last time.
    void SendCurrentPackMessage();
    void ClearPackage();

  private:
    std::shared_ptr<const void> m_actors;
    Receiver m_receiver;
    std::shared_ptr<CommandPackage> m_package;
};

}  // namespace game
