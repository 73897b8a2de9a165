#include "pets/views/pet_property_line.h"

#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/user_texts.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"

namespace game {

void AddProperty(std::vector<CollectionablePropertyLineCellViewModel>& lines, int32_t attributeId,
                 CustomDouble value) {
    const std::string name = UserTexts::GetAttributeShortName(attributeId, 0),
                      text = UserTexts::GetPropertyValueString(attributeId, value);
    if (!lines.empty() && lines.back().rightPropertyID == 0) {
        auto& line = lines.back();
        line.rightPropertyID = attributeId;
        line.rightName = name;
        line.rightValue = text;
        return;
    }
    lines.push_back({.leftPropertyID = attributeId, .leftName = name, .leftValue = text});
}

void CollectionablePropertyLineCellView::UpdateContent(const CollectionablePropertyLineCellViewModel& model) {
    const auto show = [this](const std::string& side, int32_t id, const std::string& name,
                             const std::string& value) {
        engine::Node* half = GetNode().Find("content/" + side);
        if (!half) return;
        half->SetActive(id != 0);
        if (auto* text = half->Find<engine::Text>("name")) text->SetText(name);
        if (auto* text = half->Find<engine::Text>("value")) text->SetText(value);
        if (auto* button = half->Get<ButtonCom>())
            ShowTipWhileHeld(*button, UserTexts::GetAttributeNameKey(id, 0),
                             UserTexts::GetAttributeDescKey(id));
    };
    show("left", model.leftPropertyID, model.leftName, model.leftValue);
    show("right", model.rightPropertyID, model.rightName, model.rightValue);
}

static const engine::RegisterComponent s_collectionablePropertyLineCellView =
    engine::ComponentFields<CollectionablePropertyLineCellView>("CollectionablePropertyLineCellView");

}  // namespace game
