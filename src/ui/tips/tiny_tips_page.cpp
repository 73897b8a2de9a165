#include "ui/tips/tiny_tips_page.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "engine/ui/text_lines.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/tips/toast_place.h"

namespace game {
namespace {

constexpr const char* ORDER = "order";
constexpr const char* TIPS = "tips";
constexpr const char* FONT_COLOR = "fontColor";
constexpr const char* OUTLINE_COLOR = "outlineColor";
constexpr const char* PAGE_TAG = "pageTag";

constexpr const char* BACKGROUND = "background";
constexpr const char* TEXT = "background/tips";
constexpr float RISE = 64;
constexpr float SECONDS = 0.8f;
constexpr float BACKGROUND_SIZE = 1.5f;  // in sizes of the text

int s_lastTag = 0;

// How long words stay after their rise, so that they can be read. Letters that say more have more bytes.
double GetSecondsToRead(const std::string& words) {
    constexpr double BYTES_A_SECOND = 25, LONGEST = 3;
    return std::clamp(double(words.size()) / BYTES_A_SECOND - double(SECONDS), 0.0, LONGEST);
}

// Several lines of equal length can be much shorter than their field.
engine::Vec2 GetSizeOfWords(const engine::Node& node) {
    engine::Vec2 size = node.GetSize();
    const auto* text = node.Get<engine::Text>();
    const auto lines = text ? engine::GetTextLines(*text, {}) : std::vector<engine::Rect>();
    if (lines.size() > 1) size.x = std::min(size.x, std::ranges::max(lines, {}, &engine::Rect::width).width);
    return size;
}

engine::Color GetColor(const UiParams& uiParams, const char* key, engine::Color otherwise) {
    return uiParams.Has(key) ? uiParams.Get<engine::Color>(key) : otherwise;
}

}  // namespace

void TinyTipsPage::ShowTips(int sortingOrder, const std::string& tips, engine::Color fontColor,
                            engine::Color outlineColor) {
    // Each toast is a page of its own, so that many can be seen at once.
    const std::string tag = std::to_string(++s_lastTag);
    UiParams uiParams;
    uiParams.Set(ORDER, sortingOrder);
    uiParams.Set(TIPS, tips);
    uiParams.Set(FONT_COLOR, fontColor);
    uiParams.Set(OUTLINE_COLOR, outlineColor);
    uiParams.Set(PAGE_TAG, tag);
    PageManager::OpenPage(PagePaths::TinyTips, uiParams, true, tag);
}

std::string TinyTipsPage::GetPagePath() const { return PagePaths::TinyTips; }

void TinyTipsPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    if (engine::Canvas* canvas = HandleCanvas()) canvas->SetSortingOrder(uiParams.Get<int>(ORDER));
    UpdateContents(uiParams.Get<std::string>(TIPS), GetColor(uiParams, FONT_COLOR, WHITE),
                   GetColor(uiParams, OUTLINE_COLOR, BLACK), uiParams.Get<std::string>(PAGE_TAG));
}

void TinyTipsPage::OnActivate() {
    BasePage::OnActivate();
    Listen<&TinyTipsPage::OnPageOpened>(MessageType::View_OnOpenPage);
}

void TinyTipsPage::OnPageOpened(Message& message) {
    const auto path = message.Get<std::string>(Identifies::OPEN_PAGE);
    if (path != PagePaths::TinyTips && path != PagePaths::WaitForResponse) m_isLeftBehind = true;
}

void TinyTipsPage::UpdateContents(const std::string& tips, engine::Color fontColor,
                                  engine::Color outlineColor, const std::string& pageTag) {
    if (auto* text = FindPart<engine::Text>(TEXT)) {
        text->SetText(tips);
        text->SetColor(fontColor);
        text->SetOutlineColor(outlineColor);
    }
    const engine::Node* background = FindPart(BACKGROUND);
    Run(DelayUpdateFrame(background ? -background->GetAnchoredPosition().y - RISE : 0));
    Run(ScrollTextAndCloseCanvas(pageTag, GetSecondsToRead(tips)));
}

engine::Routine TinyTipsPage::DelayUpdateFrame(float usualHeight) {
    co_await engine::NextFrame();
    GetNode().GetScene().UpdateLayout();  // gives the text its size
    engine::Node* text = FindPart(TEXT);
    engine::Node* background = FindPart(BACKGROUND);
    if (!text || !background) co_return;
    text->SetSize(text->GetSize());
    background->SetSize(GetSizeOfWords(*text) * BACKGROUND_SIZE);
    // It is on its way already, so what holds it takes it to its place.
    const float height = ToastPlace::Find(GetNode(), background->GetSize(), usualHeight, RISE);
    root()->SetAnchoredPosition({0, usualHeight - height});
    if (auto* group = root()->Get<engine::CanvasGroup>()) group->SetAlpha(1);
}

// Whoever comes next takes the place of one that only rests. What opens while it rises belongs to its words.
engine::Routine TinyTipsPage::ScrollTextAndCloseCanvas(std::string pageTag, double secondsToRead) {
    if (engine::Node* background = FindPart(BACKGROUND))
        co_await engine::Tween::MoveY(*background, background->GetAnchoredPosition().y + RISE, SECONDS)
            .Play();
    constexpr double LOOK = 0.1;
    m_isLeftBehind = false;
    for (; secondsToRead > 0 && !m_isLeftBehind && pageTag == std::to_string(s_lastTag);
         secondsToRead -= LOOK)
        co_await engine::Seconds(LOOK);
    PageManager::ClosePage(PagePaths::TinyTips, pageTag);
}

static const engine::RegisterComponent s_tinyTipsPage = engine::ComponentFields<TinyTipsPage>("TinyTipsPage");

}  // namespace game
