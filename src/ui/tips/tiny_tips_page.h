#pragma once
#include <string>

#include "engine/base/geometry.h"
#include "engine/scene/routine.h"
#include "ui/base_page.h"

namespace game {

class Message;

// A toast: a few words that rise over everything and are gone as soon as they can have been read, or when
// the player goes on to another page. Nobody answers or closes it.
class TinyTipsPage : public BasePage {
  public:
    static constexpr engine::Color WHITE{255, 255, 255, 255};
    static constexpr engine::Color BLACK{0, 0, 0, 255};

    static void ShowTips(const std::string& tips, engine::Color fontColor = WHITE) {
        ShowTips(0, tips, fontColor, BLACK);
    }
    // Above a page with a high sorting order of its own.
    static void ShowTips(int sortingOrder, const std::string& tips, engine::Color fontColor = WHITE,
                         engine::Color outlineColor = BLACK);

    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;

  private:
    void UpdateContents(const std::string& tips, engine::Color fontColor, engine::Color outlineColor,
                        const std::string& pageTag);
    // Fits the ground to the words, and finds a place on the page for both. Heights are measured from the top.
    engine::Routine DelayUpdateFrame(float usualHeight);
    engine::Routine ScrollTextAndCloseCanvas(std::string pageTag, double secondsToRead);
    void OnPageOpened(Message& message);

    bool m_isLeftBehind = false;  // its place was chosen for a page that is covered now
};

}  // namespace game
