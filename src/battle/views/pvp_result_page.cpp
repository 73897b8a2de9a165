#include "battle/views/pvp_result_page.h"

#include "battle/battle_entry.h"
#include "battle/modes/battle_finish_command.h"
#include "battle/page_paths.h"
#include "battle/views/battle_result_pages.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/icons/items_layout_view.h"

namespace game {

PVPResultViewModel PVPResultPage::GenerateViewModel(const BattleFinishCommand& command) {
    return {command.m_tournamentPoint, command.m_currencys, command.m_isVictory};
}

std::string PVPResultPage::GetPagePath() const { return PagePaths::PVPResult; }

void PVPResultPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (auto* background = FindPart<PointerCloseEventCom>("background"))
        background->closeEvent = [this] { ClosePage(); };
}

void PVPResultPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    if (!uiParams.Has("ViewModel")) return;
    const auto result = uiParams.Get<PVPResultViewModel>("ViewModel");
    ShowPart("victory", result.isVictory);
    ShowPart("defeat", !result.isVictory);
    SetText("point/count", (result.point < 0 ? "" : "+") + result.point.ToString());
    if (auto* icons = FindPart<ItemsLayoutView>("icons"))
        icons->UpdateLayoutContent(MakeRewardIcons(result.currencies));
}

void PVPResultPage::ClosePage() { player<BattleEntry>().QuitBattleLevel_PVP(); }

static const engine::RegisterComponent s_pVPResultPage =
    engine::ComponentFields<PVPResultPage>("PVPResultPage");

}  // namespace game
