#pragma once
#include <functional>
#include <string>

#include "app/ordered_map.h"
#include "player/custom_double.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

class CommonButton;
class Message;

// What all message boxes are told. Texts are shown as they are; a text that a player wrote goes through
// engine::EscapeMarkup() first.
struct MessageBoxModel : BaseAlertComModel {
    std::string desc;
    bool isHideCloseButton = false;  // then only its own buttons close it
    bool isFilterTutorial = false;   // carried for the caller
    bool isOverlay = false;          // keeps the order of its own canvas
};

struct MessageBox_OneButtonModel : MessageBoxModel {
    std::function<void()> clickedAction;
    std::string buttonText;
};

struct MessageBox_OneButton_MiddleIconModel : MessageBoxModel {
    std::function<void()> buttonAction;
    std::string buttonText;
    std::string buttonTipText;
    OrderedMap<int32_t, CustomDouble> currencies;
};

struct MessageBox_TwoButtonModel : MessageBoxModel {
    std::function<void()> leftAction;
    std::function<void()> rightAction;
    std::function<void()> closeAction;  // of the frame's close button, in place of closing
    std::string leftText;
    std::string rightText;
    std::string rightTipText;  // above the right button
};

struct MessageBox_TwoButton_MiddleIconModel : MessageBoxModel {
    std::function<void()> leftAction;
    std::function<void()> rightAction;
    std::string leftText;
    std::string rightText;
    std::string rightTipText;
    OrderedMap<int32_t, CustomDouble> currencies;
};

// The game's questions and notices. A box never closes itself: an action that ends the dialogue closes the
// alert under the box's tag.
class MessageBox : public BaseAlertComponent {
  public:
    void OnDeactivate() override;

  protected:
    using Click = engine::Delegate<void()>;

    // The places of the buttons; a box has one, or two.
    static constexpr const char* BUTTON = "content/bar/Button";
    static constexpr const char* LEFT = "content/bar/leftButton";
    static constexpr const char* RIGHT = "content/bar/rightButton";

    static void Open(const char* templateName, const std::string& title, const std::string& alertTag,
                     std::shared_ptr<MessageBoxModel> alertModel, std::function<void()> closeEvent = nullptr);

    // Shows and wires a button of the box, which calls the member when it is clicked.
    CommonButton* SetupButton(const char* path, bool isGreen, Click clicked);
    void ShowDescription(const std::string& desc);
    void ShowButton(const char* path, const std::string& text);
    void ShowCurrencies(const OrderedMap<int32_t, CustomDouble>& currencies);
};

class MessageBox_OneButton : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_OneButtonModel alertModel) {
        OpenAlert(title, AlertTagIdentifies::MESSAGE_BOX, std::move(alertModel));
    }
    static void OpenAlert(const std::string& title, const std::string& alertTag,
                          MessageBox_OneButtonModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnClicked();
    void OnBackButton(Message& message);
};

// With a row of currencies above the button.
class MessageBox_OneButton_MiddleIcon : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_OneButton_MiddleIconModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnClicked();
};

class MessageBox_TwoButton : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_TwoButtonModel alertModel);
    static void OpenAlert(const std::string& title, const std::string& alertTag,
                          MessageBox_TwoButtonModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnLeftClicked();
    void OnRightClicked();
    void OnBackButton(Message& message);
};

// With a row of currencies above the buttons.
class MessageBox_TwoButton_MiddleIcon : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_TwoButton_MiddleIconModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnLeftClicked();
    void OnRightClicked();
};

}  // namespace game
