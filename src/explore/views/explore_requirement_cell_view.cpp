#include "explore/views/explore_requirement_cell_view.h"

#include "app/color_util.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/icons/items_layout_view.h"
#include "ui/widgets/cell_row.h"

namespace game {

void ExploreConditionCellView::UpdateContent(const ExploreConditionCellViewModel& model) {
    ShowPart("check", model.check);
    ShowPart("choose", !model.check);
    const engine::Color color = ColorUtil::HexColor(model.check ? "#7bce21" : "#b6b8ff");
    const auto show = [&](const char* path, const std::string& words) {
        auto* text = GetNode().Find<engine::Text>(path);
        if (!text) return;
        text->SetText(words);
        text->SetColor(color);
    };
    show("desc", model.desc);
    show("value", model.value);
}

float ExploreRequirementCellView::GetHeight(const ExploreRequirementCellViewModel& model) {
    constexpr float CONDITION = 48, OTHERS = 156;
    return OTHERS + CONDITION * float(model.condViewModels.size());
}

void ExploreRequirementCellView::UpdateContent(const ExploreRequirementCellViewModel& model) {
    GetNode().SetSize({GetNode().GetSize().x, GetHeight(model)});
    SetText("title/Text", model.title);
    if (engine::Node* conditions = GetNode().Find("conditionList"))
        ShowCells<ExploreConditionCellView>(*conditions, "ExploreConditionCell", model.condViewModels);
    if (auto* rewards = GetNode().Find<ItemsLayoutView>("rewards/rewardList"))
        rewards->UpdateLayoutContent(model.itemModels, {76, 76, 14, 18, 2, 10, 1});
}

static const engine::RegisterComponent s_exploreConditionCellView =
    engine::ComponentFields<ExploreConditionCellView>("ExploreConditionCellView");
static const engine::RegisterComponent s_exploreRequirementCellView =
    engine::ComponentFields<ExploreRequirementCellView>("ExploreRequirementCellView");

}  // namespace game
