#include "battles/watched_fight.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <map>
#include <utility>
#include <vector>

#include "battle/actor_defines.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/playback/package_player.h"
#include "player/flag_model.h"

namespace battles {

using namespace game;

namespace {

constexpr double FRAME = 1.0 / 30, LONGEST_DELAY = 8;

float GetTime(ActorDefines::TimeType time) {
    return ActorTimeConfig::GetTimeAttribute(time, FlagModel::SpeedFlag::Origin);
}

// Seconds that a figure needs to show it; a frame for everything else.
double GetLength(CommandID id) {
    using Time = ActorDefines::TimeType;
    const double strike = 0.7 / GetTime(Time::ANIMATION_SCALE),
                 pulse = 1 / GetTime(Time::RELEASE_SKILL_SCALE);
    switch (id) {
        case CommandID::Attack:
        case CommandID::ActiveSkillEffect:
            return strike;
        case CommandID::ActiveSkill:
            return pulse + strike;
        case CommandID::MoveTarget:
            return GetTime(Time::MOVE_TARGET);
        case CommandID::MoveBack:
            return GetTime(Time::MOVE_BACK);
        case CommandID::ActiveSkillDamage:
        case CommandID::CritcalDamage:
        case CommandID::BuffDamage:
        case CommandID::BeheadedKillDamage:
        case CommandID::ReceiveDamage:
        case CommandID::ShieldDamage:
        case CommandID::InterveneDamage:
        case CommandID::ParryDamage:
            return 0.4 / GetTime(Time::ANIMATION_SCALE);
        case CommandID::Die:
            return 1.3 / GetTime(Time::ANIMATION_SCALE) + 0.25;
        default:
            return FRAME;
    }
}

using Health = std::map<int32_t, double>;  // by actor, of those whose health has changed; 0 for the fallen

void Follow(const IBaseCommand& command, Health& health) {
    if (!command.GetExecutor()) return;
    double& left = health[command.GetExecutor()->GetID()];
    if (command.GetCommandID() == CommandID::Die)
        left = 0;
    else if (const auto* hit = dynamic_cast<const HealthCommand*>(&command))
        left = hit->CurrentHP;
    else if (const auto* shield = dynamic_cast<const ShieldDamageCommand*>(&command))
        left = shield->CurrentHP;
}

// Whom a command reaches while it is shown.
std::vector<int32_t> GetTargets(const IBaseCommand& command) {
    if (const auto* blow = dynamic_cast<const AttackCommand*>(&command)) return blow->targets;
    if (const auto* skill = dynamic_cast<const ActiveSkillCommand*>(&command)) return skill->targets;
    if (const auto* link = dynamic_cast<const BuffDamageLinkCommand*>(&command)) return link->GetAllLinkIDs();
    if (const auto* help = dynamic_cast<const InterveneByOtherCommand*>(&command))
        return {help->GetIntervene()->GetID()};
    return {};
}

// Has no pictures, but takes as much time as they would, and remembers what there was to see.
class Watcher : public PackagePlayer::Stage {
  public:
    WatchedFight fight;

    void Add(std::shared_ptr<const CommandPackage> package) {
        for (const auto& command : package->commands) {
            m_toCome[ActorOf(*command)].push_back(command.get());
            Follow(*command, m_happened);
        }
        m_sent.push_back({package, fight.seconds, m_happened});
        m_player.Add(std::move(package));
    }
    bool IsWatching() const { return m_player.IsPlaying(); }

    void Frame() {
        fight.seconds += FRAME;
        std::vector<int32_t> done;
        for (auto& [actor, task] : m_tasks) {
            task.left -= FRAME * m_player.GetHaste();
            if (task.left <= task.length / 2 && !std::exchange(task.hasHit, true)) Hit(*task.command);
            if (task.left <= 0) done.push_back(actor);
        }
        for (const int32_t actor : done) {
            m_tasks.erase(actor);
            m_player.OnFinished(actor);
        }
        m_player.Update(FRAME);
        if (!IsWatching())
            while (!m_sent.empty()) EndPackage();
    }

  private:
    struct Task {
        const IBaseCommand* command;
        double length, left;
        bool hasHit = false;
    };
    struct Sent {
        std::shared_ptr<const CommandPackage> package;
        double time;
        Health after;  // what it has left them with
    };

    void Show(int32_t actorId, const IBaseCommand& command) override {
        if (m_tasks.contains(actorId)) Blame(command, "shown while he does something else");
        See(actorId, command);
        const double length = GetLength(command.GetCommandID());
        m_tasks[actorId] = {&command, length, length};
    }
    void ShowOnField(const IBaseCommand& command) override { See(0, command); }
    void Settle(int32_t, const IBaseCommand& command) override { Blame(command, "took too long"); }
    void OnPackageBegins() override {
        if (!m_sent.empty() && m_sent.front().package != m_player.GetPackage()) EndPackage();
    }

    void Hit(const IBaseCommand& command) {
        if (command.GetCommandID() == CommandID::ActiveSkillEffect) return m_player.TriggerAll();
        for (const int32_t target : GetTargets(command))
            if (target != ActorOf(command)) m_player.NextCommandTrigger(target);
    }
    void See(int32_t actorId, const IBaseCommand& command) {
        auto& next = m_toCome[actorId];
        if (next.empty() || next.front() != &command) return Blame(command, "shown twice, or out of order");
        next.pop_front();
        Follow(command, m_seen);
    }
    void EndPackage() {
        const Sent& sent = m_sent.front();
        const double delay = fight.seconds - sent.time;
        fight.worstDelay = std::max(fight.worstDelay, delay);
        const IBaseCommand& last = *sent.package->commands.back();
        if (delay > LONGEST_DELAY) Blame(last, fmt::format("shown {:.1f} seconds late", delay));
        if (m_seen != sent.after) Blame(last, "afterwards their health is another than was seen");
        m_sent.pop_front();
    }
    void Blame(const IBaseCommand& command, const std::string& fault) {
        if (fight.fault.empty()) fight.fault = command.ToText() + ": " + fault;
    }
    static int32_t ActorOf(const IBaseCommand& command) {
        return command.GetExecutor() ? command.GetExecutor()->GetID() : 0;
    }

    std::map<int32_t, std::deque<const IBaseCommand*>> m_toCome;  // by actor, 0 for the field
    std::map<int32_t, Task> m_tasks;
    std::deque<Sent> m_sent;  // that isn't shown whole yet
    Health m_happened, m_seen;
    PackagePlayer m_player{*this};
};

// The battle goes on by the clock, whether somebody has seen it or not.
void RunByTheClock(BattleField& battle, Watcher& watcher) {
    double next = watcher.fight.seconds;
    for (StepType step = battle.InitBattleStepList(); !battle.IsDecided();) {
        if (watcher.fight.seconds < next) {
            watcher.Frame();
            continue;
        }
        if (step == StepType::CircleBegin && battle.circleIndex + 1 >= BattleField::MAX_CIRCLE) return;
        if (battle.RunStep(step)) next += GetTime(ActorDefines::TimeType::PVE_ROUND);
        step = battle.OnMoveNextStep();
    }
}

}  // namespace

WatchedFight Watch(BattleField& battle, const std::function<bool()>& nextWave) {
    Watcher watcher;
    battle.Commands().SetReceiver(
        [&](const std::shared_ptr<const CommandPackage>& package) { watcher.Add(package); });
    battle.EnterField(ActorGroup::User);
    while (true) {
        battle.EnterField(ActorGroup::Enemy);
        RunByTheClock(battle, watcher);
        if (battle.UserFormations().empty() || !battle.EnemyFormations().empty() || !nextWave || !nextWave())
            break;
        ++battle.circleIndex;  // a wave begins a round of its own
    }
    while (watcher.IsWatching()) watcher.Frame();
    battle.Commands().SetReceiver({});
    return watcher.fight;
}

}  // namespace battles
