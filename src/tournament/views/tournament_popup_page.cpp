#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "tournament/page_paths.h"
#include "tournament/tournament_identifies.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"

namespace game {

// Greets the player in a new season, and tells him in which league he is.
class TournamentPopupPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::TournamentPopup; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::TournamentPopup); }
    ButtonCom* closeButton() override { return FindPart<ButtonCom>("buttonSure"); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        const auto league = uiParams.Get<std::string>(TournamentIdentifies::BRACKET_SELECT_ID);
        SetText("bracketInfo/back/levelText", league);
        if (auto* badge = FindPart<engine::Image>("bracketInfo/back"))
            badge->SetSprite(SpriteCache::GetSprite(IconLookups::GetTournamentBracketIconName(league)));
        SetText("Text", GetText("tournament.popUp.desc", league));
    }
};

static const engine::RegisterComponent s_tournamentPopupPage =
    engine::ComponentFields<TournamentPopupPage>("TournamentPopupPage");

}  // namespace game
