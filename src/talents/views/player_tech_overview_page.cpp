#include <map>
#include <vector>

#include "app/color_util.h"
#include "app/texts.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "proto/steps_config.pb.h"
#include "proto/talents_config.pb.h"
#include "storage/config_access.h"
#include "talents/page_paths.h"
#include "talents/talent_effects.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/collection_view.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

using Torvane::Game::PBConvertConfig;
using Torvane::Game::PBTechnologyOverviewConfig;

constexpr const char *CELL = "PlayerTechOverviewCell", *HEADER = "PlayerTechOverviewHeader";
constexpr auto HEADERS = CollectionViewFlowLayout::CollectionElementKindSectionHeader;
constexpr float ROW_HEIGHT = 55, HEADER_HEIGHT = 64;

std::string Text(const char* key, int32_t id) { return GetText(key + std::to_string(id)); }

// What is better, and by how much.
struct Line {
    engine::SpriteRef icon;
    std::string name, value;
};

// What a line is about: the reward of a conversion, the heroes, or energy.
engine::SpriteRef GetIcon(const PBTechnologyOverviewConfig& row) {
    if (const auto* reward = GetConfig<PBConvertConfig>(row.overviewconvertid()))
        return SpriteCache::GetCurrencyIconSprite(reward->converttocurrencyid());
    const bool isAboutHeroes = row.technologyoverviewtype() == 6 || row.technologyoverviewtype() == 7;
    return isAboutHeroes ? SpriteCache::GetSprite("icon_heroes")
                         : SpriteCache::GetCurrencyIconSprite(CurrencyType::ENERGY);
}

}  // namespace

// One line of the page.
class PlayerTechOverviewCellView : public CollectionViewCell {
  public:
    void UpdateContent(const Line& line, bool isStriped) {
        ShowPart("stripe", isStriped);
        SetText("content/desc", line.name);
        if (auto* icon = GetNode().Find<engine::Image>("content/icon")) icon->SetSprite(line.icon);
        auto* const text = GetNode().Find<engine::Text>("content/value");
        if (!text) return;
        text->SetText(line.value);
        const bool isAnything = line.value.find_first_of("123456789") != std::string::npos;
        text->SetColor(ColorUtil::HexColor(isAnything ? "#7bce21" : "#8d98d0"));
    }
};

// What all talents together bring the player, and behind a second tab the talents themselves.
class PlayerTechOverviewPage : public BaseClosablePage,
                               public ICollectionViewDataSource,
                               public ICollectionViewDelegateFlowLayout {
  public:
    std::string GetPagePath() const override { return PagePaths::TalentOverview; }
    ButtonCom* closeButton() override { return root()->Find<ButtonCom>("close"); }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&PlayerTechOverviewPage::OnUpdateTech>(MessageType::UpdateTech);
        Run(Reload());
    }
    void OnStart() override {
        auto* const tabs = FindPart<TabBarViewController>("content/tabview");
        if (tabs && tabs->tabBar())
            tabs->TabBarDidSelectItem(*tabs->tabBar(), *tabs->tabBar()->tabBarItems().front());
    }

    int NumberOfSections(CollectionView&) override { return int(m_sections.size()); }
    int NumberOfItemsInSection(int section, CollectionView&) override {
        return int(m_sections[size_t(section)].lines.size());
    }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override {
        auto* cell = dynamic_cast<PlayerTechOverviewCellView*>(
            list.DequeueReusableCellWithReuseIdentifier(CELL, path));
        const Line& line = m_sections[size_t(path.section)].lines[size_t(path.row)];
        if (cell) cell->UpdateContent(line, path.row % 2 == 1);
        return cell;
    }
    CollectionReusableView* ViewForSupplementaryElement(std::string_view kind, IndexPath path,
                                                        CollectionView& list) override {
        if (kind != HEADERS) return nullptr;
        CollectionReusableView* header = list.DequeueReusableSupplementaryView(kind, HEADER, path);
        if (auto* title = header ? header->GetNode().Find<engine::Text>("content/title") : nullptr)
            title->SetText(m_sections[size_t(path.section)].title);
        return header;
    }
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) override {
        return {list.GetNode().GetWidth(), ROW_HEIGHT};
    }
    engine::Vec2 ReferenceSizeForHeaderInSection(CollectionView& list, CollectionViewLayout&, int) override {
        return {list.GetNode().GetWidth(), HEADER_HEIGHT};
    }

  private:
    struct Section {
        std::string title;
        std::vector<Line> lines;
    };

    void OnUpdateTech(Message&) { Run(Reload()); }

    // With the next frame: a list that has just been made has no size before.
    engine::Routine Reload() {
        co_await engine::NextFrame();
        // By group and id, in whatever order the table has them.
        std::map<int32_t, std::map<int32_t, Line>> groups;
        for (const auto& row : GetAllConfigs<PBTechnologyOverviewConfig>())
            groups[row.technologyoverviewgroupid()][row.technologyoverviewid()] = {
                GetIcon(row), Text("tech_overview_desc_", row.technologyoverviewid()),
                player<TalentEffects>().GetTechOverviewValueString(row.technologyoverviewtype(),
                                                                   row.overviewconvertid())};
        m_sections.clear();
        for (const auto& [group, lines] : groups) {
            Section& section = m_sections.emplace_back(Section{Text("tech_overview_title_", group), {}});
            for (const auto& [id, line] : lines) section.lines.push_back(line);
        }
        if (CollectionView* list = FindList()) list->ReloadData();
    }
    CollectionView* FindList() {
        if (m_list) return m_list.Get();
        m_list = root()->Find<CollectionView>("content/tabview/Contents/content_1/list");
        if (!m_list) return nullptr;
        m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
        m_list->RegisterTemplateForCell(CELL, PackedAssets::LoadTemplate("ab_startup.ab", CELL));
        m_list->RegisterTemplateForSupplementaryView(HEADERS, HEADER,
                                                     PackedAssets::LoadTemplate("ab_startup.ab", HEADER));
        return m_list.Get();
    }

    std::vector<Section> m_sections;
    engine::Ref<CollectionView> m_list;
};

static const engine::RegisterComponent s_playerTechOverviewCellView =
    engine::ComponentFields<PlayerTechOverviewCellView, CollectionReusableView>("PlayerTechOverviewCellView");
static const engine::RegisterComponent s_playerTechOverviewPage =
    engine::ComponentFields<PlayerTechOverviewPage>("PlayerTechOverviewPage");

}  // namespace game
