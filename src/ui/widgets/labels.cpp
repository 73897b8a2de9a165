#include "ui/widgets/labels.h"

#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "ui/widgets/text_util.h"

namespace game {
namespace {

using engine::Image;
using engine::Node;
using engine::Text;

constexpr engine::Vec2 PART_POSITION{0.5f, 0.5f};
constexpr float TITLE_HEIGHT = 54;         // of a description block
constexpr float AROUND_DESCRIPTION = 108;  // its title, and the room below the text

Node* Instantiate(const char* templateName, Node& parent) {
    const TemplateRef source = PackedAssets::LoadTemplate("ab_ui.ab", templateName);
    return source ? source->Instantiate(&parent) : nullptr;
}

void SetTextOf(Text* text, std::string value) {
    if (text) text->SetText(std::move(value));
}

}  // namespace

void PropertiesLine::SetText(const std::string& property, const std::string& value,
                             const std::string& propertyColor, const std::string& valueColor) {
    SetTextOf(PropNameText(), fmt::format("<color={}>{}</color>", propertyColor, property));
    SetTextOf(PropValueText(), fmt::format("<color={}>{}</color>", valueColor, value));
}

void IconLabel::Init() {
    Node* instance = Instantiate("IconLabel", GetNode());
    if (!instance) return;
    instance->SetName("IconLable_Instance");
    instance->SetAnchoredPosition(PART_POSITION);
    m_iconBg = instance->Find<Image>("background");
    m_icon = instance->Find<Image>("background/icon");
    m_profession = instance->Find<Text>("label/Text");
    m_label = instance->Find("label");
}

void IconLabel::Init(float iconSize, float labelWidth) {
    Init();
    if (m_iconBg) {
        m_iconBg->GetNode().SetSize({iconSize, iconSize});
        m_iconBg->GetNode().SetAnchoredPosition({iconSize / 2, 0});
    }
    if (m_label) {
        m_label->SetSize({labelWidth, iconSize});
        m_label->SetAnchoredPosition({-labelWidth / 2, 0});
    }
}

ClassLabel* ClassLabel::Produce(Node& parent) {
    Node* node = Instantiate("ClassLabel", parent);
    auto* label = node ? node->Get<ClassLabel>() : nullptr;
    if (!label) return nullptr;
    node->SetName("label");
    node->SetLocalPosition({0, 0});
    label->Prepare();
    return label;
}

void ClassLabel::Prepare() {
    m_classIcon = GetNode().Find<Image>("bg/icon");
    m_bgIcon = GetNode().Find<Image>("bg");
    m_classNameText = GetNode().Find<Text>("text");
}

void ClassLabel::UpdateComponents(int32_t classId) {
    if (m_classIcon) m_classIcon->SetSprite(UserIcons::GetClassSprite(classId));
    if (m_bgIcon) m_bgIcon->SetSprite(UserIcons::GetClassTypeBackgroundSprite(classId));
    SetText(UserTexts::GetClassName(classId));
}

void ClassLabel::SetText(const std::string& text) { SetTextOf(m_classNameText.Get(), text); }

DescriptionBlock* DescriptionBlock::GenDescriptionBlock(const std::string& title, const std::string& desc,
                                                        Node& parent) {
    Node* node = Instantiate("Descblock", parent);
    auto* block = node ? node->Get<DescriptionBlock>() : nullptr;
    if (!block) return nullptr;
    SetTextOf(block->Title(), title);
    block->UpdateContent(desc);
    return block;
}

void DescriptionBlock::Init(float height, const std::string& title, const std::string& desc) {
    GetNode().SetSize(engine::Axis::Vertical, height);
    if (Text* text = Desc()) text->GetNode().SetInset(engine::Edge::Top, TITLE_HEIGHT, height);
    SetTextOf(Title(), title);
    SetTextOf(Desc(), desc);
}

void DescriptionBlock::UpdateContent(const std::string& desc) {
    const Text* text = Desc();
    if (!text) return;
    const float height = TextUtil::GetPreferredHeight(desc, text->GetStyle().font, text->GetFontSize(),
                                                      text->GetNode().GetWidth());
    Init(height + AROUND_DESCRIPTION, Title() ? Title()->GetText() : "", desc);
}

static const engine::RegisterComponent s_propertiesLine =
    engine::ComponentFields<PropertiesLine>("PropertiesLine");
static const engine::RegisterComponent s_iconLabel = engine::ComponentFields<IconLabel>("IconLabel");
static const engine::RegisterComponent s_classLabel = engine::ComponentFields<ClassLabel>("ClassLabel");
static const engine::RegisterComponent s_descriptionBlock =
    engine::ComponentFields<DescriptionBlock>("DescriptionBlock");

}  // namespace game
