#pragma once
#include <functional>
#include <string>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

class CommonButton;
class Message;

// What all message boxes are told. Texts are shown as they are; a text that a player wrote goes through
// engine::EscapeMarkup() first.
struct MessageBoxModel : BaseAlertComModel {
    std::string title;  // the box takes it over from its alert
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

struct TwoButtonsModel : MessageBoxModel {
    std::function<void()> leftAction;
    std::function<void()> rightAction;
    std::string leftText;
    std::string rightText;
    std::string rightTipText;  // above the right button
    bool isLeftGreen = false;  // where the right one loses something
};

struct MessageBox_TwoButtonModel : TwoButtonsModel {
    std::function<void()> closeAction;  // of the frame's close button, in place of closing
};

struct MessageBox_TwoButton_MiddleIconModel : TwoButtonsModel {
    OrderedMap<int32_t, CustomDouble> currencies;
    bool isPrice = false;  // then what the player lacks stands out
};

// The game's questions and notices. A box never closes itself: an action that ends the dialogue closes the
// alert under the box's tag.
class MessageBox : public BaseAlertComponent {
  protected:
    using Click = engine::Delegate<void()>;

    // The places of the buttons; a box has one, or two.
    static constexpr const char* BUTTON = "content/bar/Button";
    static constexpr const char* LEFT = "content/bar/leftButton";
    static constexpr const char* RIGHT = "content/bar/rightButton";

    static void Open(const char* templateName, const std::string& title, const std::string& alertTag,
                     std::shared_ptr<MessageBoxModel> alertModel, std::function<void()> closeEvent = nullptr);

    // Makes a button of the box ready.
    void SetupButton(const char* path, bool isGreen, Click clicked);
    // One that does what the model says by then.
    template <class Model>
    void SetupButton(const char* path, bool isGreen, std::function<void()> Model::*action) {
        SetupButton(path, isGreen, Click([this, action] {
                        const auto shown = GetModel<Model>();
                        if (shown && (*shown).*action) ((*shown).*action)();
                    }));
    }
    void SetupTwoButtons();
    void ShowDescription(const std::string& desc);
    void ShowTwoButtons(const TwoButtonsModel& shown);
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
    void OnBackButton(Message& message);
};

// With a row of currencies above the button.
class MessageBox_OneButton_MiddleIcon : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_OneButton_MiddleIconModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;
};

class MessageBox_TwoButton : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_TwoButtonModel alertModel);
    static void OpenAlert(const std::string& title, const std::string& alertTag,
                          MessageBox_TwoButtonModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnBackButton(Message& message);
};

// With a row of currencies above the buttons.
class MessageBox_TwoButton_MiddleIcon : public MessageBox {
  public:
    static void OpenAlert(const std::string& title, MessageBox_TwoButton_MiddleIconModel alertModel);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void MarkMissing(const OrderedMap<int32_t, CustomDouble>& price);
};

}  // namespace game
