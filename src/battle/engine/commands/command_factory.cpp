/*
 * Gathers commands in a package that the first one creates, then hands the package to the receiver
 * when the step is sent.
 */
#include "battle/engine/commands/command_factory.h"

namespace game {

void CommandFactory::PackCommand(std::unique_ptr<const IBaseCommand> command) {
    if (!m_package) {
        m_package = std::make_shared<CommandPackage>();
        m_package->actors = m_actors;
        m_package->commands.reserve(16);  // a turn of one actor
    }
    m_package->commands.push_back(std::move(command));
}

void CommandFactory::SendCurrentPackMessage() {
    if (!m_package) return;
    // Detached before the call, so a command packed by the receiver starts a new package.
    const std::shared_ptr<const CommandPackage> package = std::exchange(m_package, nullptr);
    if (m_receiver) m_receiver(package);
}

void CommandFactory::ClearPackage() {
    if (m_package) m_package->commands.clear();
}

}  // namespace game
