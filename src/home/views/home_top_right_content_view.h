#pragma once
#include <string>

#include "ui/base_view.h"

namespace game {

class Message;

// The column of small buttons at the right of the home screen: letters, a friend's code, gems for a video,
// the season pass, and in development the console.
class HomeTopRightContentView : public BaseView {
  public:
    void InitContents();
    void UpdateFunctionBar();
    void UpdateDiamondAnimation();  // the gems' button shows while a video can be watched

    void OnActivate() override;
    void OnStart() override { UpdateFunctionBar(); }

  private:
    void OnMailClicked();
    void OnPassClicked();
    // How long the season still lasts, from now on.
    void UpdatePassText();
    void ShowPassTime();
    void ShowPassText(const std::string& text);
    void OnAdsClicked();
    void OnVideoEnded(bool isRewarded);

    void OnAdStateRefresh(Message& message);
    engine::Routine UpdateDiamondSoon();

    bool m_isSeasonRunning = false;
};

}  // namespace game
