#pragma once
#include <functional>

#include "engine/scene/routine.h"
#include "ui/base_page.h"

namespace game {

class Message;
class TextProgressBar;

// The first page that the player sees: while a figure walks along a bar, it brings up everything that the
// game needs, step by step, and signs him in.
class LoadingPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    float percentage() const { return m_percentage; }
    void updateProgress(float value);
    void StartLoading();

    void OnActivate() override;
    void OnStart() override;
    void OnDeactivate() override;
    void OnDestroyed() override;

  private:
    // --- the routines, and what the bar shows while they run
    engine::Wait ShowProgress(float value);            // until it is seen
    engine::Routine Loading();                         // all of it
    engine::Routine CheckAndroidPermissionsRoutine();  // 0.05
    engine::Routine LoadAssets();                      // 0.16 to 0.85
    engine::Routine HandleMemberLogin();               // 0.87, 0.88
    engine::Routine CreepTo(float limit, std::function<bool()> isDone);
    engine::Routine RoleLoading();
    engine::Routine ShowRandomTipsDesc();

    // A routine of the page; the one that still runs under the same handle ends.
    engine::RoutineHandle Restart(engine::RoutineHandle& handle, engine::Routine routine);
    // Runs a step of the start. If an error ends it, the whole start ends, and the player can try again.
    engine::Routine Watch(engine::Routine step);
    void SetupBar();
    void SetTipsTitle(const std::string& title);
    void SetTipsText(const std::string& text);

    void CheckAndroidMarsalPermission();  // asks the player, who may say no
    void ShowPermissionFailedAlert();
    void OnPermissionBackKeyPressed(Message& message);
    void OnPermissionDenied(Message& message);
    void OnCheckServerSuccessed(Message& message);
    void OnMemberLoginComplete(Message& message);
    void OnSplashBattleFinish(Message& message);
    void RemoveListeners();

    float m_percentage = 0;
    bool m_isMemberLoginComplete = false;
    engine::RoutineHandle m_progressRoutine, m_randomTipsDescHandle, m_checkAndroidPermissionHandle,
        m_loadAssetsHandle, m_memberLoginHandle;
};

}  // namespace game
