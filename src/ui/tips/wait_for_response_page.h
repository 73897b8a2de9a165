#pragma once
#include "ui/base_page.h"

namespace game {

class Message;

// Covers everything while the game waits, for an answer of the server above all, and takes the touches. There
// is one at a time: the first answer removes it.
class WaitForResponsePage : public BasePage {
  public:
    static void Open(bool isOverlay = false);
    static void Close();

    std::string GetPagePath() const override;
    // With WAITING_FLAG false, nothing is seen of it: touches are blocked without a word.
    void SetParams(const UiParams& uiParams) override;

    // For whoever waits for a message: an error's text is shown as a toast.
    void OnRequestSuccess(Message& message);
    void OnRequestFailed(Message& message);

    void OnFrame() override;
};

}  // namespace game
