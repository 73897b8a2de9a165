#include "ui/ui_dialogs.h"

#include "app/texts.h"
#include "home/page_paths.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/page_controller.h"
#include "ui/page_manager.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

std::string TextOr(const std::string& text, const char* key) { return text.empty() ? GetText(key) : text; }

std::string TagOf(const std::string& tag) { return tag.empty() ? AlertTagIdentifies::MESSAGE_BOX : tag; }

// What a button does: the box is gone before the answer counts, for the answer may ask the next question.
std::function<void()> CloseAnd(const std::string& tag, std::function<void()> action) {
    return [tag, action = std::move(action)] {
        BaseAlert::CloseAlert(tag);
        if (action) action();
    };
}

}  // namespace

void UiDialogs::ShowTips(const std::string& text) { TinyTipsPage::ShowTips(text); }

void UiDialogs::Ask(Question question) {
    const std::string tag = TagOf(question.tag);
    MessageBox_TwoButton_MiddleIconModel box;
    box.desc = question.text;
    box.leftText = TextOr(question.noText, "rpg.common.CANCEL");
    box.rightText = TextOr(question.yesText, "rpg.common.OK");
    box.leftAction = CloseAnd(tag, std::move(question.no));
    box.rightAction = CloseAnd(tag, std::move(question.yes));
    for (const int32_t type : question.price.enabledCurrencyTypes())
        box.currencies[type] = question.price[type];
    box.isPrice = true;
    if (!box.currencies.empty()) return MessageBox_TwoButton_MiddleIcon::OpenAlert(question.title, box);
    MessageBox_TwoButtonModel plain;
    static_cast<TwoButtonsModel&>(plain) = box;
    MessageBox_TwoButton::OpenAlert(question.title, tag, plain);
}

void UiDialogs::Tell(Notice notice) {
    const std::string tag = TagOf(notice.tag);
    MessageBox_OneButtonModel box;
    box.desc = notice.text;
    box.buttonText = notice.button;
    box.clickedAction = CloseAnd(tag, std::move(notice.action));
    box.isHideCloseButton = true;
    box.isOverlay = true;
    MessageBox_OneButton::OpenAlert(notice.title, tag, std::move(box));
}

bool UiDialogs::IsAtHome() const {
    return PageManager::IsPageOpened(PagePaths::HomeMap) && PageManager::IsPageTopest(PagePaths::HomeUI);
}

void UiDialogs::OpenPage(const std::string& path, const ItemMap& parameters, bool isOverlay) {
    if (!AlertOpener::TryOpen(path, parameters)) PageManager::OpenPage(path, parameters, isOverlay);
}

bool UiDialogs::IsPageOpen(const std::string& path) const {
    return PageManager::IsPageOpened(path) || AlertOpener::IsOpen(path);
}

void UiDialogs::QueuePage(bool isHighPriority, const std::string& path, const ItemMap& parameters,
                          bool isOverlay) {
    PageController::SetPopupPages(isHighPriority,
                                  [=] { PageManager::OpenPage(path, parameters, isOverlay); });
}

void UiDialogs::ShowQueuedPage() { PageController::ShowPopupPages(); }

}  // namespace game
