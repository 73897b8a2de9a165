#pragma once
#include <functional>

#include "ui/base_page.h"

namespace game {

class Message;

// The curtain that falls while something heavy is built, and opens when that is ready.
class BattleFieldLoadingPage : public BasePage {
  public:
    using LoadEvent = std::function<void()>;

    // The event runs once the screen is covered. The curtain opens on message Battle_LoadingComplete.
    static void ShowLoadingPage(LoadEvent loadEvent);

    std::string GetPagePath() const override;
    // "LoadEvent"; without one it opens the pages of the battle that is about to begin.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;

  private:
    engine::Routine Close(LoadEvent loadEvent);
    engine::Routine Open();
    void OnLoadingComplete(Message& message);
};

}  // namespace game
