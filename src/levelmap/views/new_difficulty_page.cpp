#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_progress.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

// Celebrates that the whole road is won, and that a harder one has opened.
class NewDifficultyPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::NewDifficulty; }

    // "difficulty"
    void SetParams(const UiParams& uiParams) override {
        BasePage::SetParams(uiParams);
        const auto difficulty = uiParams.Get<int32_t>("difficulty");
        if (auto* icon = FindPart<engine::Image>("icon"))
            icon->SetSprite(IconLookups::GetLevelDifficultyModeSprite(difficulty, true));
        SetText("desc", GetText("stage.difficulty.desc", StageProgress::GetStageDifficultName(difficulty)));
    }
    void OnActivate() override {
        BasePage::OnActivate();
        BindClick("buttonSure", [] { PageManager::ClosePage(PagePaths::NewDifficulty); });
    }
};

static const engine::RegisterComponent s_page =
    engine::ComponentFields<NewDifficultyPage>("NewDifficultyPage");

}  // namespace game
