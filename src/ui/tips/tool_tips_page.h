#pragma once
#include <functional>
#include <string>

#include "engine/base/geometry.h"
#include "engine/scene/routine.h"
#include "ui/base_page.h"

namespace engine {
class IconText;
}

namespace game {

struct ItemsLayoutViewModel;

// What one tool tip says, and where the finger is that asks for it.
struct ToolTipsModel {
    std::string titleKey;
    std::string descriptionKey;  // may hold markup and icons
    engine::Vec2 scrrenPos;
    bool isKey = false;  // the two are keys of texts, not texts
    engine::Color titleColor{255, 255, 255, 255};
    std::function<void(engine::IconText&)> onUpdateComplete;  // gets the description once the tip is in sight
    std::shared_ptr<const ItemsLayoutViewModel> items;        // shown by a RewardTipsPage
};

// Explains an icon for as long as the player keeps a finger on it: a small box beside the finger, towards the
// middle of the screen. Whoever opened it closes it when the finger lets go. The tutorial isn't disturbed by
// tips.
class ToolTipsPage : public BasePage {
  public:
    static void ShowTips(const std::string& titleKey, const std::string& descKey, engine::Vec2 pointerPos,
                         bool isKey, bool isOveride = false);
    static void ShowTips(ToolTipsModel model, bool isOveride = false);
    static void Close();

    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;
    void OnCreate() override;
    void OnDeactivate() override;
    void OnLateFrame() override;

  protected:
    static void Open(const char* pagePath, ToolTipsModel model, bool isOveride);
    const ToolTipsModel& GetModel() const { return *m_viewmodel; }

    // Puts everything into the box that its height depends on.
    virtual void Fill();
    virtual void Display(bool show);
    // Puts the box beside and above the finger, and keeps it on the page.
    virtual void Place(engine::Node& content) const;
    // The middle of a box beside a finger at x.
    float FitBeside(float x) const;

  private:
    engine::Routine UpdateContents();

    std::shared_ptr<ToolTipsModel> m_viewmodel;
    bool m_isHeld = false;  // by the finger that asked for it
    engine::RoutineHandle m_handle;
};

}  // namespace game
