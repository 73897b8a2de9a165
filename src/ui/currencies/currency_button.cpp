#include "ui/currencies/currency_button.h"

#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/icon_text.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_parts.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

using engine::Image;
using engine::TextAlignment;
using engine::Vec2;

constexpr Vec2 LEFT{0, 0.5f}, RIGHT_EDGE{1, 0.5f}, BOTTOM_RIGHT{1, 0}, TOP{0.5f, 1};
constexpr float MARK_WIDTH = 16, MARK_HEIGHT = 14;
constexpr float MARGIN = 9;  // between an amount and the end of its pill

// In the size that it has, whatever its length.
engine::Text* AddFixedText(engine::Node& parent, const IconPlace& place, float size,
                           TextAlignment alignment) {
    engine::Text* text = AddIconText(parent, "text", place, size, alignment);
    auto* font = text->GetNode().Get<LocalizedTextFont>();
    font->IsDigitText = font->IsNoNeedsOverrideBestFit = true;
    text->SetBestFit(false);
    text->SetRich(false);
    return text;
}

Image* AddMark(engine::Node& icon, const char* name, ViewItemType type) {
    Image* mark = AddIconImage(icon, name, AtCorner(BOTTOM_RIGHT, {0, 0}, {MARK_WIDTH, MARK_HEIGHT}));
    mark->SetSprite(SpriteCache::GetButtonIconSprite(type));
    mark->GetNode().SetActive(false);
    return mark;
}

}  // namespace

void CurrencyButtonBase::Begin(float width, float height) {
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({width, height});
    m_actionImage = node.Add<Image>();
    m_actionImage->SetColor({255, 255, 255, 0});
    m_actionButton = node.Add<ButtonCom>();
    m_actionButton->SetTinted(false);
}

void CurrencyButtonBase::UpdateContents(const std::string& text) {
    if (!m_text) return;
    if (m_icon && !m_text->GetText().empty() && m_text->GetText() != text)
        SpringFromChange(m_icon->GetNode());
    m_text->SetText(text);
}

void CurrencyButtonBase::ShowIcon(engine::SpriteRef icon) {
    if (!m_icon) return;
    if (icon && icon->height > 0)
        m_icon->GetNode().SetSize(engine::Axis::Horizontal,
                                  m_icon->GetNode().GetHeight() * float(icon->width) / float(icon->height));
    m_icon->SetSprite(std::move(icon));
}

engine::Event<>& CurrencyButtonBase::onClick() { return m_actionButton->GetOnClick(); }
engine::Event<engine::PointerEvent&>& CurrencyButtonBase::onPointDown() {
    return m_actionButton->onPointDown();
}
engine::Event<engine::PointerEvent&>& CurrencyButtonBase::onPointUp() { return m_actionButton->onPointUp(); }
bool CurrencyButtonBase::raycastTarget() const { return m_actionImage && m_actionImage->IsTouchTarget(); }
void CurrencyButtonBase::SetRaycastTarget(bool isTouched) {
    if (m_actionImage) m_actionImage->SetTouchTarget(isTouched);
}

void CurrencyButton::SetupContents(float width, float height) {
    Begin(width, height);
    m_bg = AddIconImage(GetNode(), "bg", AtCorner(LEFT, {height / 2, 0}, {width - height / 2, height - 8}));
    m_bg->SetKeepAspect(false);
    m_bg->SetSprite(SpriteCache::GetButtonIconSprite(ViewItemType::CurrencyBar_Text_Bg));
    m_bg->SetMode(engine::ImageMode::Sliced);
    m_icon = AddIconImage(GetNode(), "icon", AtCorner(LEFT, {0, 0}, {height, height}));
    m_iconAdd = AddMark(m_icon->GetNode(), "iconAdd", ViewItemType::CurrencyBar_Icon_Add);
    m_iconAsk = AddMark(m_icon->GetNode(), "iconAsk", ViewItemType::CurrencyBar_Icon_Ask);
    m_text = AddIconText(GetNode(), "text",
                         AtCorner(LEFT, {height + MARGIN / 2, 0}, {width - height - MARGIN * 2, height}), 22,
                         TextAlignment::MiddleCenter);
    m_text->SetRich(false);
    m_text->GetNode().Get<LocalizedTextFont>()->IsDigitText = true;
    m_actionButton->SetTargetGraphics({m_icon.Get(), m_text.Get()});
}

void CurrencyButton::UpdateContents(engine::SpriteRef icon, const std::string& text, ButtonType type) {
    ShowIcon(std::move(icon));
    UpdateContents(text);
    if (type == ButtonType::Add && m_iconAdd) m_iconAdd->GetNode().SetActive(true);
    if ((type == ButtonType::Get || type == ButtonType::Spend) && m_iconAsk)
        m_iconAsk->GetNode().SetActive(true);
}

void CurrencyButtonPulldown::SetupContents(float width, float height) {
    Begin(width, height);
    const float plate = height - 8;
    m_bg = AddIconImage(GetNode(), "bg", AtCorner(LEFT, {height / 2, 0}, {width - height / 2, plate}));
    m_bg->SetColor({0, 0, 0, 136});
    m_pulldown = AddIconImage(GetNode(), "pulldown", AtCorner(RIGHT_EDGE, {0, 0}, {plate, plate}));
    m_icon = AddIconImage(GetNode(), "icon", AtCorner(LEFT, {0, 0}, {height, height}));
    m_text = AddFixedText(GetNode(), AtCorner(LEFT, {height, 0}, {width - height - plate, height}), 24,
                          TextAlignment::MiddleCenter);
}

void CurrencyButtonPulldown::UpdateContents(engine::SpriteRef icon, const std::string& text,
                                            engine::SpriteRef pulldown) {
    ShowIcon(std::move(icon));
    UpdateContents(text);
    if (m_pulldown) m_pulldown->SetSprite(std::move(pulldown));
}

void ExtendCurrencyButton::SetupContents(float size) {
    Begin(size, size);
    m_bg = AddIconImage(GetNode(), "bg", {.size = {size, size}});
    m_bg->SetSprite(SpriteCache::GetButtonIconSprite(ViewItemType::Frame_Material));
    m_icon = AddIconImage(GetNode(), "icon", {.size = {size - 10, size - 10}});
    m_text = AddFixedText(GetNode(), {.size = {size - 10, size}}, 16, TextAlignment::LowerRight);
    m_actionButton->SetTargetGraphics({m_bg.Get()});
}

void ExtendCurrencyButton::UpdateContents(engine::SpriteRef icon, const std::string& text) {
    if (m_icon) m_icon->SetSprite(std::move(icon));
    UpdateContents(text);
}

// ----------------------------------------------------------------------------------------------------- list

void CurrencyIconWithTextListView::Init(Vec2 celSize, Vec2 spaceSize, int colSize, int rowSize,
                                        int fontSize) {
    m_fontSize = fontSize;
    m_textList.clear();
    const Vec2 count{float(colSize), float(rowSize)};
    m_layoutGroup = AddIconPart(GetNode(), "grid", AtCorner(TOP, {0, 0}, (celSize + spaceSize) * count));
    auto* grid = m_layoutGroup->Add<engine::GridLayout>();
    grid->SetCellSize(celSize);
    grid->SetSpacing(spaceSize);
    grid->SetAlignment({0.5f, 0});
}

engine::IconText* CurrencyIconWithTextListView::AddLine() {
    engine::Node* node = AddIconPart(*m_layoutGroup, std::to_string(m_textList.size()), {});
    auto* line = node->Add<engine::IconText>();
    line->SetFontSize(float(m_fontSize));
    line->SetMaxSize(float(m_fontSize));
    line->SetAlignment(TextAlignment::MiddleLeft);
    line->SetIconScale(1.4f);
    line->SetIconOffset({0, -5});
    UserIcons::SetCurrencyTextWithIconConfig(*line);
    node->Add<LocalizedTextFont>();
    m_textList.emplace_back(line);
    return line;
}

void CurrencyIconWithTextListView::UpdateContents(const OrderedMap<int32_t, CustomDouble>& price) {
    if (!isInited()) return;
    size_t next = 0;
    for (const auto& [currency, amount] : price) {
        if (amount <= CustomDouble(0)) continue;
        engine::IconText* line = next < m_textList.size() ? m_textList[next].Get() : AddLine();
        ++next;
        if (line)
            line->SetText(
                fmt::format("{}  +{}", UserTexts::GetCurrencyIconName(currency), amount.ToString()));
    }
}

static const engine::RegisterComponent s_currencyButton =
    engine::ComponentFields<CurrencyButton>("CurrencyButton");
static const engine::RegisterComponent s_currencyButtonPulldown =
    engine::ComponentFields<CurrencyButtonPulldown>("CurrencyButtonPulldown");
static const engine::RegisterComponent s_extendCurrencyButton =
    engine::ComponentFields<ExtendCurrencyButton>("ExtendCurrencyButton");
static const engine::RegisterComponent s_currencyIconWithTextListView =
    engine::ComponentFields<CurrencyIconWithTextListView>("CurrencyIconWithTextListView");

}  // namespace game
