#include "runes/views/rune_tips_page.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "runes/page_paths.h"

namespace game {

// The two privileges stand where other tips have their title and their description.
void RuneTipsPage::ShowTips(bool showUnlock, bool showMine, engine::Vec2 pointerPos) {
    Open(PagePaths::RuneTips,
         {.titleKey = showUnlock ? "rune.privilege.unlock" : "",
          .descriptionKey = showMine ? "rune.privilege.mine" : "",
          .scrrenPos = pointerPos,
          .isKey = true},
         false);
}

std::string RuneTipsPage::GetPagePath() const { return PagePaths::RuneTips; }

void RuneTipsPage::Fill() {
    ToolTipsPage::Fill();
    const bool hasUnlock = !GetModel().titleKey.empty(), hasMine = !GetModel().descriptionKey.empty();
    ShowPart("Content/title", hasUnlock);
    ShowPart("Content/line", hasUnlock && hasMine);
    ShowPart("Content/desc", hasMine);
}

void RuneTipsPage::Display(bool show) {
    ToolTipsPage::Display(show);
    if (auto* group = FindPart<engine::CanvasGroup>("Content")) group->SetAlpha(show ? 1 : 0);
}

static const engine::RegisterComponent s_runeTipsPage = engine::ComponentFields<RuneTipsPage>("RuneTipsPage");

}  // namespace game
