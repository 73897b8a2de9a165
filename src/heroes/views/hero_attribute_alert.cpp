#include "heroes/views/hero_attribute_alert.h"

#include "app/percentage_custom_format.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr float WIDTH = 614, SPACING = 12, STRIPE_ALPHA = 0.1f;

struct Attribute {
    int32_t id = 0;
    std::string name, value;
};

std::vector<Attribute> FindAttributes(const HeroModel& hero, int32_t attributeTypeId) {
    std::vector<Attribute> found;
    for (const auto& [tableId, value] : hero.Properties) {
        const auto* row = GetConfig<PBTableAttributeParameterConfig>(tableId);
        const auto* ofClass =
            row ? GetConfig<PBClassAttributeConfig>(row->classattributeparameter()) : nullptr;
        const auto* attribute = ofClass ? GetConfig<PBAttributeMapConfig>(ofClass->attributeid()) : nullptr;
        if (attribute && attribute->attributetypeid() == attributeTypeId)
            found.push_back({attribute->attributeid(),
                             UserTexts::GetAttributeShortName(attribute->attributeid(), 0),
                             Util::GetAttributeShowString(value, attribute->attributevalueshowtype())});
    }
    return found;
}

engine::Node* AddCopy(const char* templateName, engine::Node& parent) {
    const TemplateRef source = PackedAssets::LoadTemplate("ab_ui.ab", templateName);
    return source ? source->Instantiate(&parent) : nullptr;
}

}  // namespace

// --------------------------------------------------------------------------------------------------- models

engine::Vec2 PropertyComModel::GetContentSize() const {
    float height = -SPACING;
    for (const PropertyContainorModel& group : containors) height += group.GetContainorHeight() + SPACING;
    return {WIDTH, std::max(height, 0.0f)};
}

std::shared_ptr<PropertyComModel> MakeAttributeGroups(const HeroModel& hero) {
    auto groups = std::make_shared<PropertyComModel>();
    const std::pair<AttributeType, const char*> types[] = {
        {AttributeType::Attack, "attribute.category.attack"},
        {AttributeType::Defense, "attribute.category.defense"}};
    for (const auto& [type, title] : types) {
        PropertyContainorModel group{.title = GetText(title)};
        std::vector<Attribute> attributes = FindAttributes(hero, Util::HeroAttributesValueTypeToID(type));
        if (attributes.size() % 2) attributes.emplace_back();
        for (size_t i = 0; i < attributes.size(); i += 2) {
            const Attribute &left = attributes[i], &right = attributes[i + 1];
            group.lines.push_back({left.id, right.id, left.name, right.name, left.value, right.value,
                                   group.lines.size() % 2 == 1});
        }
        groups->containors.push_back(std::move(group));
    }
    return groups;
}

void OpenHeroAttributeDetail(const std::string& heroUuid) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroUuid);
    if (!hero) return;
    AlertPageModel alert{.title = GetText("alert.title.property"), .range = {0, 0, 690, 988}};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "Property";
    alert.model = MakeAttributeGroups(*hero);
    BaseAlert::ShowAlert(alert);
}

// ---------------------------------------------------------------------------------------------------- views

class PropertyLine : public BaseComponent {
  public:
    void UpdateContent(const PropertyLineModel& model) {
        ShowCell("cell (1)", model.propertyID1, model.name1, model.value1);
        ShowCell("cell (2)", model.propertyID2, model.name2, model.value2);
        if (auto* stripe = GetNode().Get<engine::Image>())
            stripe->SetColor(stripe->GetColor().WithAlpha(model.showbg ? STRIPE_ALPHA : 0));
    }

  private:
    void ShowCell(const std::string& cell, int32_t attributeId, const std::string& name,
                  const std::string& value) {
        SetText(cell + "/name", name);
        SetText(cell + "/value", value);
        if (auto* button = GetNode().Find<ButtonCom>(cell); button && attributeId != 0)
            ShowTipWhileHeld(*button, UserTexts::GetAttributeNameKey(attributeId, 0),
                             UserTexts::GetAttributeDescKey(attributeId));
    }
};

class PropertyContainor : public BaseComponent {
  public:
    void UpdateContent(const PropertyContainorModel& model) {
        GetNode().SetSize(engine::Axis::Vertical, model.GetContainorHeight());
        engine::Node* content = GetNode().Find("content");
        for (const PropertyLineModel& line : model.lines)
            if (engine::Node* node = content ? AddCopy("PropertyLine", *content) : nullptr)
                if (auto* view = node->Get<PropertyLine>()) view->UpdateContent(line);
        SetText("title/Text", model.title);
    }
};

class PropertyCom : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto groups = GetModel<PropertyComModel>();
        engine::Node* content = GetNode().Find("View/Viewport/Content");
        if (!groups || !content) return;
        content->SetInset(engine::Edge::Left, 0, groups->GetContentSize().x);
        content->SetInset(engine::Edge::Top, 0, groups->GetContentSize().y);
        for (const PropertyContainorModel& group : groups->containors)
            if (engine::Node* node = AddCopy("PropertyContainor", *content))
                if (auto* view = node->Get<PropertyContainor>()) view->UpdateContent(group);
    }
};

static const engine::RegisterComponent s_propertyLine = engine::ComponentFields<PropertyLine>("PropertyLine");
static const engine::RegisterComponent s_propertyContainor =
    engine::ComponentFields<PropertyContainor>("PropertyContainor");
static const engine::RegisterComponent s_propertyCom = engine::ComponentFields<PropertyCom>("PropertyCom");

}  // namespace game
