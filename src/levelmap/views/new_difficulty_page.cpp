#include "app/message_center.h"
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

// Celebrates that the whole road is won, and that a harder one has opened. OK leads there.
class NewDifficultyPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::NewDifficulty; }

    // "difficulty"
    void SetParams(const UiParams& uiParams) override {
        BasePage::SetParams(uiParams);
        m_difficulty = uiParams.Get<int32_t>("difficulty");
        if (auto* icon = FindPart<engine::Image>("icon"))
            icon->SetSprite(IconLookups::GetLevelDifficultyModeSprite(m_difficulty, true));
        SetText("desc", GetText("stage.difficulty.desc", StageProgress::GetStageDifficultName(m_difficulty)));
    }
    void OnActivate() override {
        BasePage::OnActivate();
        BindClick("buttonSure", [this] {
            TypableMessage way(MessageType::LevelMapUI_SelectedDifficultyChanged);
            way.Add("difficulty", m_difficulty);
            PageManager::ClosePage(PagePaths::NewDifficulty);
            MessageCenter::SendMessage(way);
        });
    }

  private:
    int32_t m_difficulty = 0;
};

static const engine::RegisterComponent s_newDifficultyPage =
    engine::ComponentFields<NewDifficultyPage>("NewDifficultyPage");

}  // namespace game
