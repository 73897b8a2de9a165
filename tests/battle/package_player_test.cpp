#include "battle/playback/package_player.h"

#include <map>

#include "tests/battle/field_fixture.h"

namespace game {
namespace {

constexpr double FRAME = 0.02;

// A stage without pictures: every command takes some frames, and a blow lands in the middle.
class TimedStage : public PackagePlayer::Stage {
  public:
    void Show(int32_t actorId, const IBaseCommand& command) override {
        EXPECT_FALSE(playing.contains(actorId)) << command.ToText() << ": he does something else";
        shown.push_back(&command);
        playing[actorId] = {&command, 1 + int(shown.size() * 7 % 11)};
    }
    void ShowOnField(const IBaseCommand& command) override { shown.push_back(&command); }
    void Settle(int32_t actorId, const IBaseCommand& command) override {
        settled.push_back(&command);
        playing.erase(actorId);
    }

    void Frame(PackagePlayer& player) {
        std::vector<int32_t> finished;
        for (auto& [actor, task] : playing) {
            if (hangs == task.command->id) continue;
            if (task.frames == 1)
                if (const auto* blow = dynamic_cast<const AttackCommand*>(task.command))
                    for (const int32_t target : blow->targets) player.NextCommandTrigger(target);
            if (--task.frames < 0) finished.push_back(actor);
        }
        for (const int32_t actor : finished) {
            playing.erase(actor);
            player.OnFinished(actor);
        }
        player.Update(FRAME);
    }

    struct Task {
        const IBaseCommand* command;
        int frames;
    };
    std::map<int32_t, Task> playing;
    std::vector<const IBaseCommand*> shown, settled;
    CommandID hangs = CommandID::None;  // never comes to its end
};

class PackagePlayerTest : public FieldTest {
  protected:
    // Three against three, as chance wants it.
    void Fight(int steps) {
        duel.isAuto = true;
        duel.Commands().SetReceiver(
            [this](const std::shared_ptr<const CommandPackage>& package) { packages.push_back(package); });
        for (int32_t position = 1; position <= 3; ++position)
            for (const ActorGroup group : {ActorGroup::User, ActorGroup::Enemy})
                duel.AddActor(MakeFighter(group, position));
        duel.EnterField(ActorGroup::User);
        duel.EnterField(ActorGroup::Enemy);
        StepType step = duel.InitBattleStepList();
        for (int i = 0; i < steps && !duel.IsDecided(); ++i, step = duel.OnMoveNextStep()) duel.RunStep(step);
    }
    void PlayAll() {
        for (const auto& package : packages) player.Add(package);
        for (int frame = 0; player.IsPlaying() && frame < 100000; ++frame) stage.Frame(player);
        EXPECT_FALSE(player.IsPlaying());
    }

    engine::VirtualDevice chance;
    BattleField duel{tables, chance.GetDice()};
    TimedStage stage;
    PackagePlayer player{stage};
};

TEST_F(PackagePlayerTest, ShowsEachCommandOnceAndEachActorInOrder) {
    Fight(120);
    PlayAll();
    EXPECT_THAT(stage.settled, IsEmpty());
    std::map<int32_t, std::vector<const IBaseCommand*>> sent, shown;
    const auto actorOf = [](const IBaseCommand& command) {
        return command.executor ? command.executor->GetID() : 0;
    };
    for (const auto& package : packages)
        for (const auto& command : package->commands) sent[actorOf(*command)].push_back(command.get());
    for (const IBaseCommand* command : stage.shown) shown[actorOf(*command)].push_back(command);
    ASSERT_GT(sent.size(), 3u);
    EXPECT_EQ(shown, sent);
}

// Nobody flinches before the blow lands.
TEST_F(PackagePlayerTest, VictimsReactWhenTheBlowLands) {
    const BaseActorModel& striker = Add(ActorGroup::User, 1);
    const BaseActorModel& victim = Add(ActorGroup::Enemy, 1);
    auto package = std::make_shared<CommandPackage>();
    package->commands.push_back(std::make_unique<AttackCommand>(striker, std::vector{victim.GetID()}, true));
    package->commands.push_back(std::make_unique<HealthCommand>(CommandID::ReceiveDamage, victim, 10));
    player.Add(package);
    player.Update(FRAME);
    EXPECT_EQ(stage.shown.size(), 1u);
    player.NextCommandTrigger(victim.GetID());
    player.Update(FRAME);
    EXPECT_EQ(stage.shown.size(), 2u);
}

TEST_F(PackagePlayerTest, GoesOnWhenSomethingHangs) {
    Fight(10);
    stage.hangs = CommandID::Attack;
    PlayAll();
    EXPECT_FALSE(stage.settled.empty());
}

}  // namespace
}  // namespace game
