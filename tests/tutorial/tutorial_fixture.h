#pragma once
#include "levelmap/stage_models.h"
#include "tests/player/player_fixture.h"
#include "tutorial/guide_screen.h"
#include "tutorial/tutorial_condition_controller.h"
#include "tutorial/tutorial_model.h"

namespace game {

// A screen on which the test says what can be touched, and touches it.
class ScriptedScreen : public GuideScreen {
  public:
    ScriptedScreen() { SetCurrent(this); }
    ScriptedScreen(const ScriptedScreen&) = delete;
    ~ScriptedScreen() override { SetCurrent(&m_before); }

    bool CanTouch(const GuideTarget&) const override { return isThere; }
    void PointAt(const GuideTarget& target, std::function<void()> onPressed) override {
        shown = target;
        m_onPressed = std::move(onPressed);
    }
    bool IsPointing() const override { return isThere && m_onPressed; }
    void StopPointing() override {
        shown = {};
        m_onPressed = nullptr;
    }
    void Press() {
        if (const auto onPressed = std::exchange(m_onPressed, nullptr)) onPressed();
    }

    bool isThere = true;
    GuideTarget shown;

  private:
    GuideScreen& m_before = Current();
    std::function<void()> m_onPressed;
};

// A signed-in player and a tutorial of the test's own. Guides are rows of "id,next,package,exception,type,
// stage,plot".
class TutorialFixture : public PlayerFixture {
  protected:
    // These tests write his progress themselves.
    ~TutorialFixture() override {
        if (AppState::CurrentUserContext()) Keep();
    }
    void WriteGuides(const std::string& guides, const std::string& packages) {
        tables.Write(
            "PBGuideConfig",
            "GuideID,NextGuideID,GuidePackageID,ExceptionHandling,GuideEventType,StageID,PlotID\n" + guides);
        tables.Write("PBGuidePackageConfig", "GuidePackageID,NextGuidePackageID,GuideIDs\n" + packages);
    }
    TutorialConditionController& tutorial() { return player<TutorialConditionController>(); }
    TutorialModel& progress() { return *model().tutorialModel; }
    void Win(int32_t stageId) {
        auto stage = std::make_shared<StageModel>();
        stage->stageId = stageId;
        model().passedStages.push_back(std::move(stage));
    }
    // Long enough for a waiting step to look again.
    void Wait() {
        for (int i = 0; i < 30; ++i) engine.Frame(0.02);
    }
    int32_t GetShownGuide() {
        Wait();
        return screen.shown.guideID;
    }

    ScriptedScreen screen;
};

}  // namespace game
