#pragma once
#include <string>

#include "battle/engine/commands/command_id.h"

namespace game {

class BaseActorModel;

// One thing that has happened in a battle, as plain data for whoever shows it. It stays as it was made. Many
// commands say all they have to say with these three; the others are in battle_commands.h.
struct IBaseCommand {
    IBaseCommand(CommandID id, const BaseActorModel* executor, bool isActive)
        : id(id), executor(executor), isActive(isActive) {}
    IBaseCommand(const IBaseCommand&) = delete;
    virtual ~IBaseCommand() = default;

    const CommandID id;
    // Who shows it; nobody when the whole field does.
    const BaseActorModel* const executor;
    // Shown as soon as the executor is free, instead of after something else has touched him.
    const bool isActive;

    CommandID GetCommandID() const { return id; }
    const BaseActorModel* GetExecutor() const { return executor; }
    bool IsActive() const { return isActive; }

    // One line that holds everything, for logs and comparisons.
    std::string ToText() const;

  protected:
    virtual void AddDetails(std::string&) const {}
};

}  // namespace game
