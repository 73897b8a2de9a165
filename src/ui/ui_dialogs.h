#pragma once
#include "player/dialogs.h"

namespace game {

// Shows what the rules have to say: toasts, questions, pages, and pages that wait for their turn.
class UiDialogs : public Dialogs {
  public:
    void ShowTips(const std::string& text) override;
    void Ask(Question question) override;
    void Tell(Notice notice) override;
    bool IsAtHome() const override;
    void OpenPage(const std::string& path, const ItemMap& parameters, bool isOverlay) override;
    bool IsPageOpen(const std::string& path) const override;
    void QueuePage(bool isHighPriority, const std::string& path, const ItemMap& parameters,
                   bool isOverlay) override;
    void ShowQueuedPage() override;
};

}  // namespace game
