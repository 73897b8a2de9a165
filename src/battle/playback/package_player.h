#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <set>
#include <vector>

namespace game {

struct CommandPackage;
struct IBaseCommand;

// Decides what of a battle is shown when. The battle sends its commands by the clock and never waits; here
// they play in order, one at a time for each actor, and the reactions to a blow at the moment it lands. It
// needs no scene: whoever shows the commands is a Stage.
class PackagePlayer {
  public:
    class Stage {
      public:
        virtual ~Stage() = default;
        // Another package is shown, or another strike of a combo.
        virtual void OnPackageBegins() {}
        // Shows a command of an actor. It calls OnFinished when that is done, at once or later.
        virtual void Show(int32_t actorId, const IBaseCommand& command) = 0;
        // Shows what concerns the whole field. Nobody waits for it.
        virtual void ShowOnField(const IBaseCommand& command) = 0;
        // Takes over at once what the command has changed: its time has run out.
        virtual void Settle(int32_t actorId, const IBaseCommand& command) = 0;
    };

    explicit PackagePlayer(Stage& stage) : m_stage(stage) {}

    void Add(std::shared_ptr<const CommandPackage> package);
    // Called every frame.
    void Update(double seconds);

    void OnFinished(int32_t actorId);
    // Something has reached an actor: what he has waited with begins.
    void NextCommandTrigger(int32_t actorId) { m_cued.insert(actorId); }
    // A blow that kills lets everybody react who still waits.
    void TriggerAll();

    // What is being shown: whoever keeps one of its commands keeps it, too.
    const std::shared_ptr<const CommandPackage>& GetPackage() const { return m_package; }
    bool IsPlaying() const { return !m_entries.empty() || !m_waiting.empty(); }
    // Everything goes faster while the battle is ahead.
    float GetHaste() const { return m_waiting.size() > 1 ? 1.5f : 1; }
    void Clear();

  private:
    enum class Phase { Waiting, Playing, Done };
    struct Entry {
        const IBaseCommand* command;
        int32_t actorId;  // 0 for the field
        Phase phase = Phase::Waiting;
    };
    // Part of a package: a combo's next strike begins another one.
    struct Scene {
        std::shared_ptr<const CommandPackage> package;
        size_t begin, end;
    };

    void BeginNextScene();
    bool BeginWhatCan();
    bool CanBegin(const Entry& entry, size_t place) const;
    void Begin(Entry& entry);
    void BreakSilence();
    void EndScene();

    Stage& m_stage;
    std::deque<Scene> m_waiting;
    std::shared_ptr<const CommandPackage> m_package;
    std::vector<Entry> m_entries;  // of the scene that plays
    std::set<int32_t> m_cued;
    double m_stillSeconds = 0;  // since something began or ended
};

}  // namespace game
