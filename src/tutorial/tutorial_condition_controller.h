#pragma once
#include <cstdint>
#include <initializer_list>

#include "player/user_context.h"

namespace Torvane::Game {
class PBGuideConfig;
}

namespace game {

class Message;
struct TutorialModel;

// Leads the player through the game. Nine tours explain one part of it each; a tour is a chain of packages, a
// package a chain of steps, both rows of tables. A victory, a level or a new hero begins a tour. One step at
// a time is bound: it waits until the right screen is there, points at a button, tells a piece of the story,
// or waits for something to happen, and is followed by the next.
class TutorialConditionController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using GuideConfig = Torvane::Game::PBGuideConfig;

    void Init();
    // Counts the first tours and the step test as done.
    void SkipTutorial();
    // Whether all tours are over.
    bool FinishTutorial() const;

    // Begins the tour that is due, or goes on with it. hasLoading: the home screen has just been opened.
    void BeginToturial(bool hasLoading);
    // From its first step; nothing while another step is bound.
    void StartTutorial(int32_t tutorialChapter);
    // Goes on from this step to the next one, its package's successor, or the end of its tour. With
    // runGameBegin, what has been done before the last restart is passed over.
    void FinishGuideSteps(const GuideConfig& guideConfig, bool runGameBegin);
    const GuideConfig* GetPackageNextGuideConfig(const GuideConfig& guideConfig);
    // A victory proves that he knows the way to it: completes its package. Lessons before it still wait for
    // him.
    bool NeedForceCompleteSteps(int32_t stageID);
    // The player has gone back or ahead by himself, and can't press what this step points at: binds the
    // nearest one that he can press, if there is any.
    bool GoWhereHeIs(const GuideConfig& lost);
    // Marks a tour as done, though its last steps were never shown.
    void GiveUp(int32_t packageID);

    // The bound step; 0 for none.
    int32_t GetGuideID() const;

  private:
    // --- whether a tour is due
    void CheckStartBaseTutorial();
    void CheckStartEnergyRewardTutorial();
    void CheckStartShopTutorial();
    void CheckStartPVPTutorial();
    void CheckStartMiningTutorial();
    void CheckThenStartLootTutorial();
    void CheckThenStartNewBirdTutorial();
    void CheckStartTalentTutorial();
    void CheckThenStartChangeTeamTutorial();
    void CheckChangeTeamTutorial();
    void StartOrGoOn(int32_t package, std::initializer_list<int32_t> laterPackages);
    void CompleteTour(int32_t lastGuideID);

    // --- from step to step
    void BindBehaviorTree(const GuideConfig* guide, bool runGameBegin);
    const GuideConfig* GetFirstGuide(int32_t packageID) const;
    const GuideConfig* GetEndOfWonBattle(const GuideConfig& stage) const;
    bool IsThereAlready(const GuideConfig& way) const;
    void EndTour(int32_t packageID);
    void ShowStageAgain();
    void GoOnWithPackage(int32_t packageID, bool runGameBegin);
    bool IsPassed(int32_t stageID) const;
    TutorialModel& progress() const;
    void Save() const;

    // --- what it hears
    void OnBattleResult(Message& message);
    void OnBattleComplete(Message& message);
    void OnUserLevelUp(Message& message);
    void OnHeroStarUpgrade(Message& message);
    void OnHeroObtained(Message& message);
    void OnStepCollectComplete(Message& message);
    void OnTournamentOpenWithOutPopup(Message& message);
    void OnTournamentEnterFailed(Message& message);

    bool m_pvpTutorialDisable = false;
};

}  // namespace game
