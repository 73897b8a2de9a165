#include "battle/views/dark_rush_victory_page.h"

#include "app/color_util.h"
#include "app/texts.h"
#include "battle/battle_entry.h"
#include "battle/page_paths.h"
#include "battle/views/battle_result_pages.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/dark_rush_result.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "levelmap/page_paths.h"
#include "ui/icons/items_layout_view.h"
#include "ui/page_manager.h"

namespace game {

std::string DarkRushVictoryPage::GetPagePath() const { return PagePaths::DarkRushVictory; }

void DarkRushVictoryPage::OnActivate() {
    BaseClosablePage::OnActivate();
    Listen<&DarkRushVictoryPage::Quit>(MessageType::Model_RequestEventConfig_Success);
}

void DarkRushVictoryPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    if (!uiParams.Has("ViewModel")) return;
    const auto result = uiParams.Get<DarkRushVictoryViewModel>("ViewModel");
    m_stageId = result.stageID;
    const auto show = [this](const char* part, const char* key, int32_t round) {
        SetText(part, GetText(key, round));
    };
    show("maxRecord/Text", "darkRush.result.historyRecord", result.maxRound);
    show("recordInfoText", "darkRush.result.recordDesc", result.currentRound);
    ShowPart("maxRecord/newFlag", result.isShowNew);
    // Whoever beats no wave, or gives up and goes home with nothing, has no reason to be glad.
    const bool isGood = result.currentRound > 0 && !result.currencies.empty();
    ShowPart("victory", isGood);
    ShowPart("defeat", !isGood);
    if (auto* icons = FindPart<ItemsLayoutView>("icons"))
        icons->UpdateLayoutContent(MakeRewardIcons(result.currencies));
    // After a raid the rush's own page lies behind, not a battlefield.
    if (auto* shade = GetNode().Find<engine::Image>("shade"))
        if (!PageManager::IsPageOpened(PagePaths::PVEBattleLevel))
            shade->SetColor(ColorUtil::HexColor("#0b0a1ef2"));
}

// After a raid there is no battle that would take this page with it.
void DarkRushVictoryPage::Quit() {
    player<BattleEntry>().QuitBattleLevel_DarkRush(m_stageId, PageManager::IsPageOpened(PagePaths::LevelMap));
    CloseBattlePages();
}

// The event's page comes back, with what has changed meanwhile.
void DarkRushVictoryPage::ClosePage() {
    Quit();
    player<DarkRushController>().Request_EventGet();
}

static const engine::RegisterComponent s_darkRushVictoryPage =
    engine::ComponentFields<DarkRushVictoryPage>("DarkRushVictoryPage");

}  // namespace game
