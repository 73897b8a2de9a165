#include "steps/views/phase_bar.h"

#include "app/custom_double.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/base_view.h"
#include "ui/widgets/cell_row.h"

namespace game {

// A chest on the bar: what it takes, or a tick when it has been opened.
class HealthValueProcessItemCellView : public BaseView {
  public:
    void UpdateContent(const StepChests::PhaseMark& mark) {
        engine::Node& node = GetNode();
        node.SetAnchors({mark.place, 0.5f}, {mark.place, 0.5f});
        node.SetAnchoredPosition({0, 0});
        if (auto* ground = node.Find<engine::Image>("ground"))
            ground->SetSprite(SpriteCache::GetSprite(mark.isReached ? "phase_reached" : "phase_ahead"));
        if (engine::Node* tick = node.Find("tick")) tick->SetActive(mark.isCollected);
        if (auto* number = node.Find<engine::Text>("number"))
            number->SetText(CustomDouble(mark.needs).ToStringFormat("N0"));
    }
};

void ShowPhaseBar(engine::Node& area, const std::vector<StepChests::PhaseMark>& marks) {
    if (engine::Node* list = area.Find("boxList"))
        ShowCells<HealthValueProcessItemCellView>(*list, "HealthValueProcessItemCellView", marks);
    float filled = 0;
    for (const StepChests::PhaseMark& mark : marks)
        if (mark.isReached) filled = mark.place;
    if (auto* bar = area.Find<engine::Slider>("numberSlider")) bar->SetValue(filled);
}

static const engine::RegisterComponent s_healthValueProcessItemCellView =
    engine::ComponentFields<HealthValueProcessItemCellView>("HealthValueProcessItemCellView");

}  // namespace game
