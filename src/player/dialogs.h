#pragma once
#include <functional>
#include <string>

#include "app/item_map.h"
#include "player/currency_price_model.h"

namespace game {

// The one way in which rules speak to the player. The screens answer it while they are there; without them
// nothing is shown, and no question gets an answer. Tests record what was said and answer as they like
// (tests/player/recorded_dialogs.h).
class Dialogs {
  public:
    // A box with two buttons. It closes before the chosen action runs; closing it without a choice runs none.
    struct Question {
        std::string title;
        std::string text;
        std::function<void()> yes;
        std::function<void()> no = {};
        std::string yesText = {};  // both have a text of their own when these are empty
        std::string noText = {};
        CurrencyPriceModel price = {};  // shown as icons, if there is any
        std::string tag = {};           // as a notice's; not with a price
    };

    // A box that must be read: it has one button, and no other way out.
    struct Notice {
        std::string title;
        std::string text;
        std::string button;
        std::function<void()> action;
        std::string tag = {};  // with one of its own it never takes the place of another box
    };

    virtual ~Dialogs() = default;
    // A line that rises and is gone after a moment.
    virtual void ShowTips(const std::string& text) { (void)text; }
    virtual void Ask(Question question) { (void)question; }
    virtual void Tell(Notice notice) { (void)notice; }
    // He stands before his tower, and nothing lies above it.
    virtual bool IsAtHome() const { return false; }
    // Pages and alerts go by their asset path.
    virtual void OpenPage(const std::string& path, const ItemMap& parameters, bool isOverlay = false) {
        (void)path, (void)parameters, (void)isOverlay;
    }
    virtual bool IsPageOpen(const std::string& path) const {
        (void)path;
        return false;
    }
    // A page that waits for its turn: those of high priority come first, and whoever closes one shows the
    // next.
    virtual void QueuePage(bool isHighPriority, const std::string& path, const ItemMap& parameters,
                           bool isOverlay = true) {
        (void)isHighPriority, (void)path, (void)parameters, (void)isOverlay;
    }
    virtual void ShowQueuedPage() {}

    static Dialogs& Current() { return *s_current; }
    // Nothing: silence again.
    static void SetCurrent(Dialogs* dialogs);

  private:
    static Dialogs* s_current;
};

// Shows him the text of this key for a moment. Views use it, too.
void ShowTips(const std::string& key);

}  // namespace game
