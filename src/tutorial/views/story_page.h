#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/routine.h"
#include "tutorial/story_controller.h"
#include "ui/base_page.h"

namespace game {

class Message;

// Plays a story: two people in front of a land or of what lies below, and what they have to say, line by
// line. A touch finishes a line that is still being written, the next one goes on.
class StoryPage : public BasePage {
  public:
    std::string GetPagePath() const override;
    // Identifies::PLOT_TASKS: its lines; "CALLBACK": what follows; "MODEL": its StoryMode.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;

  private:
    // What a touch does now.
    enum class Touch { Finish, GoOn, Nothing };

    // --- the lines
    const DailogTask& GetTask() const { return m_tasks[m_step]; }
    void Play(size_t step);
    engine::Routine LookFirst();
    engine::Routine RunCurrentTask();
    engine::Routine TextProgress(std::string key);
    engine::Routine IllustrationProgress();
    engine::Routine Remember();
    void ShowMemoryPicture(const std::string& name);  // above its line; none without a name
    engine::Routine ShowCredits();
    engine::Routine ShowNextScene();
    engine::Routine Fade(float from, float to);
    engine::Routine WaitDelay();
    void Complete();
    void End();

    // --- what is seen
    void SetTaskData();
    void ShowCharacter(int position);
    void SwitchBgColor(const std::string& background);
    void SwitchColor(int32_t hue);
    void ShowScene(bool isShown);
    void ShowBox(bool isShown);
    void ShowArrow(bool isShown);

    void OnButtonClicked();
    void OnSkipClicked();
    void OnCloseUIMessage(Message& message);

    std::vector<DailogTask> m_tasks;  // at least one, once it plays
    size_t m_step = 0;
    StoryMode m_mode = StoryMode::START;
    std::function<void()> m_callback;
    Touch m_touch = Touch::Nothing;
    engine::RoutineHandle m_line;
};

}  // namespace game
