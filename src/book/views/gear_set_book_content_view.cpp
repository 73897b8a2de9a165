#include <algorithm>

#include "book/views/book_content_view.h"
#include "book/views/gear_book_item_cell_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "gear/gear_texts.h"
#include "gear/views/gear_slot_cell_view.h"
#include "proto/book_config.pb.h"
#include "proto/gear_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/widgets/cell_row.h"

namespace game {

using Torvane::Game::PBGearAttributeConfig;
using Torvane::Game::PBGearBookConfig;
using Torvane::Game::PBGearConfig;
using Torvane::Game::PBGearSetConfig;

// A set, gathered from the pages of its pieces.
struct GearSetModel {
    int32_t setId = 0;
    int32_t classId = 0;  // of its first piece
    std::vector<const PBGearConfig*> gearConfigs;
};

struct GearSetBookItemCellViewModel {
    int32_t setId = 0;
    std::vector<GearSlotCellModel> gearModels;
};

// A set: its pieces, how many of them the player has found, and what it does for a hero who wears it.
class GearSetBookItemCellView : public BaseView {
  public:
    void UpdateContent(const GearSetBookItemCellViewModel& model) {
        SetText("top/title", GearTexts::GetSuitName(model.setId));
        UpdateGearSet(model.gearModels);
        UpdateSetEffect(model.setId);
    }

  private:
    void UpdateGearSet(const std::vector<GearSlotCellModel>& gear);
    void UpdateSetEffect(int32_t setId);
};

void GearSetBookItemCellView::UpdateGearSet(const std::vector<GearSlotCellModel>& gear) {
    if (engine::Node* row = GetNode().Find("set"))
        ShowCells<GearBookItemCellView>(*row, "GearBookItemCell", gear);
    const auto found = size_t(std::ranges::count(gear, true, &GearSlotCellModel::isSelected));
    const bool isComplete = found == gear.size();
    ShowPart("top/tick", isComplete);
    ShowPart("top/progress", !isComplete);
    SetText("top/progress/progressText", fmt::format("{}/{}", found, gear.size()));
    if (auto* bar = GetNode().Find<engine::Slider>("top/progress/Slider"))
        bar->SetValue(isComplete ? 1 : float(found) / float(gear.size()));
}

// An effect that can't be told leaves its row free.
void GearSetBookItemCellView::UpdateSetEffect(int32_t setId) {
    const auto* set = GetConfig<PBGearSetConfig>(setId);
    for (int i = 0; engine::Node* row = GetNode().Find(fmt::format("effect/item{}", i)); ++i) {
        const bool isThere = set && i < Column(set->gearattributeids()).Count();
        const auto* attribute =
            isThere ? GetConfig<PBGearAttributeConfig>(Column(set->gearattributeids()).Get(i)) : nullptr;
        const std::string text =
            attribute ? GearTexts::DescribeSetEffect(*attribute, Column(set->activenums()).Get(i)) : "";
        row->SetActive(!text.empty());
        if (auto* effect = row->Find<engine::Text>("effect")) effect->SetText(text);
    }
}

// The gear sets of a class, two a page.
class GearSetBookContentView : public BookContentView {
  public:
    GearSetBookContentView() : BookContentView(2) {}

  protected:
    std::optional<int> ListClass(int32_t classId) override {
        if (classId == 0) {
            TurnBookTo(BookPageType::Gear);
            return std::nullopt;
        }
        m_sets = ListAllSets();
        std::erase_if(m_sets, [classId](const GearSetModel& set) { return set.classId != classId; });
        return int(m_sets.size());
    }

    void ShowPage() override {
        std::vector<GearSetBookItemCellViewModel> cards;
        for (const GearSetModel& set : GetPage(m_sets)) {
            GearSetBookItemCellViewModel& card = cards.emplace_back();
            card.setId = set.setId;
            for (const PBGearConfig* gear : set.gearConfigs)
                card.gearModels.push_back(MakeGearBookCell(*gear));
            std::ranges::sort(card.gearModels, {}, &GearSlotCellModel::configID);
        }
        if (engine::Node* grid = GetNode().Find("Content/Grid"))
            ShowCells<GearSetBookItemCellView>(*grid, "GearSetBookItemCell", cards);
    }

  private:
    static std::vector<GearSetModel> ListAllSets() {
        std::vector<GearSetModel> sets;
        for (const PBGearBookConfig& page : GetAllConfigs<PBGearBookConfig>()) {
            const auto* gear = GetConfig<PBGearConfig>(page.gearbookid());
            if (!page.isgearset() || page.gearsetid() == 0 || !gear) continue;
            auto set = std::ranges::find(sets, page.gearsetid(), &GearSetModel::setId);
            if (set == sets.end())
                set = sets.insert(set, {.setId = page.gearsetid(), .classId = gear->gearclasstypeid()});
            set->gearConfigs.push_back(gear);
        }
        std::ranges::sort(sets, {}, &GearSetModel::setId);
        return sets;
    }

    std::vector<GearSetModel> m_sets;
};

static const engine::RegisterComponent s_gearSetBookItemCellView =
    engine::ComponentFields<GearSetBookItemCellView>("GearSetBookItemCellView");
static const engine::RegisterComponent s_gearSetBookContentView =
    engine::ComponentFields<GearSetBookContentView>("GearSetBookContentView");

}  // namespace game
