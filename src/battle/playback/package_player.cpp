/*
 * Turns the battle's command packages into scenes and plays these one after another. Add cuts a
 * package into scenes and queues them; Update takes the front scene, begins whatever its order and
 * cues allow, and drops the scene once all its entries are done. An entry goes from Waiting to
 * Playing to Done, and the stage reports the last step through OnFinished, possibly from within
 * Show. The stage may also call Clear while it shows something, so entries are not touched after a
 * call to Show or ShowOnField.
 */
#include "battle/playback/package_player.h"

#include <algorithm>
#include <span>
#include <utility>

#include "battle/engine/base_actor_model.h"
#include "battle/engine/commands/base_command.h"
#include "battle/engine/commands/command_factory.h"
#include "engine/base/log.h"

namespace game {
namespace {

// Measured by m_stillSeconds, which starts again at 0 with each beginning and each end, so a long
// scene of short commands doesn't run out of time.
constexpr double PATIENCE = 3;  // seconds in which nothing begins or ends

// Those of the whole field; all others belong to an actor.
int32_t GetActor(const IBaseCommand& command) { return command.executor ? command.executor->GetID() : 0; }

// What an actor does himself, or what hurts him, lets him go on with all that follows.
bool IsOwnCue(CommandID id) {
    switch (id) {
        case CommandID::Attack:
        case CommandID::ActiveSkill:
        case CommandID::ActiveSkillEffect:
        case CommandID::MoveTarget:
        case CommandID::ActiveSkillDamage:
        case CommandID::ParryDamage:
        case CommandID::CritcalDamage:
        case CommandID::BuffDamage:
        case CommandID::BeheadedKillDamage:
        case CommandID::ReceiveDamage:
        case CommandID::ShieldDamage:
        case CommandID::InterveneDamage:
            return true;
        default:
            return false;
    }
}

}  // namespace

// Cuts before every Attack but the first. Commands Attack, A, Attack, B become the scenes [0, 2)
// and [2, 4); what comes before the first Attack stays in its scene. A package without commands
// still gives one scene, which ends as soon as it begins.
void PackagePlayer::Add(std::shared_ptr<const CommandPackage> package) {
    if (!package) return;
    size_t begin = 0;
    bool hasStrike = false;
    for (size_t i = 0; i < package->commands.size(); ++i) {
        if (package->commands[i]->id != CommandID::Attack) continue;
        if (std::exchange(hasStrike, true)) {
            m_waiting.push_back({package, begin, i});
            begin = i;
        }
    }
    m_waiting.push_back({package, begin, package->commands.size()});
}

// m_package stays, so a command that is being shown during this call remains alive.
void PackagePlayer::Clear() {
    m_waiting.clear();
    m_entries.clear();
    m_cued.clear();
}

void PackagePlayer::OnFinished(int32_t actorId) {
    m_stillSeconds = 0;
    for (Entry& entry : m_entries)
        if (entry.actorId == actorId && entry.phase == Phase::Playing) {
            // An actor has at most one entry that plays, so the first match is the right one.
            entry.phase = Phase::Done;
            return;
        }
}

void PackagePlayer::TriggerAll() {
    for (const Entry& entry : m_entries) m_cued.insert(entry.actorId);
}

// ------------------------------------------------------------------------------------------------- one frame

void PackagePlayer::Update(double seconds) {
    m_stillSeconds += seconds;
    // Goes round again within the same frame when a scene ends or a silence is broken, so commands
    // that finish at once cost no extra frames.
    while (true) {
        if (m_entries.empty() && m_waiting.empty()) return;
        if (m_entries.empty()) BeginNextScene();
        // Repeated because a later entry can cue an actor whose earlier entry was passed over in
        // this round.
        while (BeginWhatCan()) {
        }
        if (std::ranges::all_of(m_entries, [](const Entry& entry) { return entry.phase == Phase::Done; })) {
            EndScene();
            continue;
        }
        if (std::ranges::any_of(m_entries, [](const Entry& entry) { return entry.phase == Phase::Playing; }))
            break;
        BreakSilence();
    }
    if (m_stillSeconds < PATIENCE) return;
    // Entries that still wait are settled as well, or their changes would never reach the stage.
    for (Entry& entry : m_entries) {
        if (entry.phase == Phase::Done) continue;
        engine::LogWarning("this took too long to show: " + entry.command->ToText());
        m_stage.Settle(entry.actorId, *entry.command);
    }
    EndScene();
}

void PackagePlayer::BeginNextScene() {
    const Scene scene = m_waiting.front();
    m_waiting.pop_front();
    m_package = scene.package;
    for (size_t i = scene.begin; i < scene.end; ++i)
        m_entries.push_back({m_package->commands[i].get(), GetActor(*m_package->commands[i])});
    // Cues count for one scene only; a touch from the last one must not start reactions in this
    // one.
    m_cued.clear();
    m_stillSeconds = 0;
    m_stage.OnPackageBegins();
}

void PackagePlayer::EndScene() {
    m_entries.clear();
    m_package.reset();
}

bool PackagePlayer::BeginWhatCan() {
    bool hasBegun = false;
    for (size_t i = 0; i < m_entries.size(); ++i) {
        if (m_entries[i].phase != Phase::Waiting || !CanBegin(m_entries[i], i)) continue;
        Begin(m_entries[i]);
        hasBegun = true;
        if (m_entries.empty()) return false;  // showing it has ended the battle
    }
    return hasBegun;
}

bool PackagePlayer::CanBegin(const Entry& entry, size_t place) const {
    const auto before = std::span(m_entries).first(place);
    const auto isWaiting = [](const Entry& other) { return other.phase == Phase::Waiting; };
    // A field command waits until everything before it has begun, not until it is done. Actors, in
    // turn, don't wait for field commands.
    if (!entry.actorId) return std::ranges::none_of(before, isWaiting);
    const auto isHisAndOpen = [&](const Entry& other) {
        return other.actorId == entry.actorId && other.phase != Phase::Done;
    };
    return std::ranges::none_of(before, isHisAndOpen) &&
           (entry.command->isActive || m_cued.contains(entry.actorId));
}

void PackagePlayer::Begin(Entry& entry) {
    m_stillSeconds = 0;
    const IBaseCommand& command = *entry.command;
    if (!entry.actorId) {
        entry.phase = Phase::Done;
        return m_stage.ShowOnField(command);
    }
    // Set before Show, since OnFinished may come from inside it and looks for an entry that is
    // Playing.
    entry.phase = Phase::Playing;
    if (IsOwnCue(command.id)) m_cued.insert(entry.actorId);
    m_stage.Show(entry.actorId, command);
}

// Nothing plays, and nobody was touched: the first who waits begins.
void PackagePlayer::BreakSilence() {
    const auto first =
        std::ranges::find_if(m_entries, [](const Entry& entry) { return entry.phase == Phase::Waiting; });
    // Ignores the missing cue. Nothing plays and nothing before this entry waits, so the order of
    // its actor is kept.
    if (first != m_entries.end()) Begin(*first);
}

}  // namespace game
