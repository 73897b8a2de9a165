#include "app/identifies.h"
#include "assets/sprite_cache.h"
#include "book/page_paths.h"
#include "book/views/book_badge.h"
#include "book/views/book_content_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "heroes/hero_controller.h"
#include "proto/book_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/page_manager.h"
#include "ui/widgets/cell_row.h"

namespace game {

using Torvane::Game::PBClassTypeConfig;
using Torvane::Game::PBHeroBookConfig;

struct HeroBookItemCellViewModel {
    int32_t heroId = 0;
    std::string res;
    bool owned = false;
    std::function<void(int32_t)> clickedAction;
};

// A hero's face in the book; grey until the player has met him.
class HeroBookItemCellView : public BaseView {
  public:
    void UpdateContent(const HeroBookItemCellViewModel& model) {
        m_viewModel = model;
        if (auto* avatar = GetNode().Find<engine::Image>("avatar")) {
            avatar->SetSprite(SpriteCache::GetSprite(model.res));
            avatar->SetGrey(!model.owned);
        }
        ShowBookBadge(GetNode(), "badge", BadgeType::Book_Hero_Icon, Identifies::BOOK_HERO_ID, model.heroId);
    }

    void OnActivate() override {
        BaseView::OnActivate();
        BindClick([this] { OnClicked(); });
    }

  private:
    void OnClicked() const {
        if (m_viewModel.clickedAction) m_viewModel.clickedAction(m_viewModel.heroId);
    }

    HeroBookItemCellViewModel m_viewModel;
};

// The heroes of a class, nine a page. A touch tells all about one of them.
class HeroBookContentView : public BookContentView {
  public:
    HeroBookContentView() : BookContentView(9) {}

  protected:
    std::optional<int> ListClass(int32_t classId) override {
        const auto* type = GetConfig<PBClassTypeConfig>(classId);
        const auto isOfClass = [&](const PBHeroBookConfig& hero) {
            if (classId == 0) return true;
            if (type)
                for (const auto& heroClass : Column(type->classids()))
                    if (heroClass.value() == hero.classid()) return true;
            return false;
        };
        m_heroIds.clear();
        for (const PBHeroBookConfig& hero : GetAllConfigs<PBHeroBookConfig>())
            if (isOfClass(hero)) m_heroIds.push_back(hero.heroid());
        std::ranges::sort(m_heroIds);
        return int(m_heroIds.size());
    }

    void ShowPage() override {
        std::vector<HeroBookItemCellViewModel> cells;
        for (const int32_t id : GetPage(m_heroIds))
            cells.push_back({.heroId = id,
                             .res = GetConfig<PBHeroBookConfig>(id)->heroavatarresourceid(),
                             .owned = player<HeroController>().IsOwnHero(id),
                             .clickedAction = [this](int32_t heroId) { OnItemClick(heroId); }});
        if (engine::Node* grid = GetNode().Find("Content/Grid"))
            ShowCells<HeroBookItemCellView>(*grid, "HeroBookItemCell", cells);
    }

  private:
    void OnItemClick(int32_t heroId) const {
        ItemMap params;
        params.Set(Identifies::BOOK_HERO_LIST, m_heroIds);
        params.Set(Identifies::BOOK_HERO_ID, heroId);
        PageManager::OpenPage(PagePaths::HeroBookDetail, params);
    }

    std::vector<int32_t> m_heroIds;
};

static const engine::RegisterComponent s_heroBookItemCellView =
    engine::ComponentFields<HeroBookItemCellView>("HeroBookItemCellView");
static const engine::RegisterComponent s_heroBookContentView =
    engine::ComponentFields<HeroBookContentView>("HeroBookContentView");

}  // namespace game
