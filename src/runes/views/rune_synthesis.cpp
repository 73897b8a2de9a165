#include "runes/views/rune_synthesis.h"

#include <algorithm>

#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/dialogs.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "runes/rune_upgrades.h"
#include "runes/views/rune_profile_view.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"

namespace game {
namespace {

constexpr float MERGE_EDGE = 3, PROFILE = 412, MERGE_BUTTON = 134;  // around the runes to choose from

}  // namespace

void RuneSynthesis::OpenAlert(const std::shared_ptr<RuneModel>& rune) {
    auto shown = std::make_shared<RuneSynthesisAlertModel>();
    if (rune) shown->selectRuneUUID = rune->id;
    AlertPageModel alert{.title = GetText("rune.synthesis.title"), .range = {0, 0, 690, 1100}};
    alert.frameAnchorMin = {0.04f, 0.1f};
    alert.frameAnchorMax = {0.96f, 0.9f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "RuneSynthesis";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::RUNE_SYNTHESIS);
}

void RuneSynthesis::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&RuneSynthesis::OnSynthesisSuccess>(MessageType::Model_Rune_ExpChange,
                                               MessageType::Model_Rune_LevelChange);
    BindClick("synthesisButton", [this] { OnClickedSynthesis(); });
}

std::shared_ptr<RuneModel> RuneSynthesis::GetTarget() const {
    const auto shown = GetModel<RuneSynthesisAlertModel>();
    return shown && !shown->selectRuneUUID.empty()
               ? player<RuneController>().GetRuneModelByUUID(shown->selectRuneUUID)
               : nullptr;
}

void RuneSynthesis::UpdateContents() {
    const auto target = GetTarget();
    m_selectedMaterials.clear();
    if (target) {
        m_offered = player<RuneUpgrades>().GetRuneModelSynthesisMaterials(*target);
        std::erase_if(m_offered, [](const auto& rune) { return rune->lockStatus; });
        std::ranges::stable_sort(m_offered, &RuneOrder::AsMaterial);
    } else {
        m_offered = player<RuneUpgrades>().GetSynthesisableRuneModels();
        std::ranges::stable_sort(m_offered, &RuneOrder::ToSynthesise);
    }
    ShowPart("content/EmptyTip", m_offered.empty());
    ShowTarget();
}

void RuneSynthesis::ShowTarget() {
    const auto target = GetTarget();
    ShowPart("profile", target != nullptr);
    ShowPart("empty", !target);
    ShowPart("synthesisButton", target != nullptr);
    if (engine::Node* content = GetNode().Find("content")) {
        content->SetOffsets({-MERGE_EDGE, target ? MERGE_BUTTON : MERGE_EDGE}, {MERGE_EDGE, -PROFILE});
        Run(m_grid.Show(*content, int(m_offered.size())));
    }
    auto* hint = FindPart<engine::Text>("hint");
    if (!target) {
        if (hint) hint->SetText(GetText("rune.synthesis.chooseTips"));
        return;
    }
    const int64_t exp = player<RuneUpgrades>().GetSynthesisGrowExp(target->id, m_selectedMaterials);
    if (auto* profile = FindPart<RuneProfileView>("profile")) profile->UpdateContent(*target, exp);
    if (hint)
        hint->SetText(m_selectedMaterials.empty()
                          ? GetText("rune.synthesis.selectTips")
                          : GetText("rune.synthesis.selectedDesc", m_selectedMaterials.size()) + "   " +
                                GetText("rune.synthesis.getExpDesc", exp));
    if (auto* button = FindPart<CommonButton>("synthesisButton"))
        ShowPriceButton(*button, {.title = GetText("rune.synthesis.synthesisButton"),
                                  .isMax = target->ReachedMaxLevel()});
}

void RuneSynthesis::FillCell(RunePackageItemCellView& cell, int place) {
    const auto& rune = m_offered[size_t(place)];
    cell.UpdateContent(
        {.rune = rune,
         .rightCheck = std::ranges::find(m_selectedMaterials, rune->id) != m_selectedMaterials.end(),
         .isMaterial = true,
         .isNamedWhileHeld = true,
         .clickEvent = [this, id = rune->id] { OnRuneClicked(id); }});
}

void RuneSynthesis::OnRuneClicked(const std::string& id) {
    const auto shown = GetModel<RuneSynthesisAlertModel>();
    if (!shown) return;
    if (!GetTarget()) {
        shown->selectRuneUUID = id;
        return UpdateContents();
    }
    if (std::erase(m_selectedMaterials, id) == 0) m_selectedMaterials.push_back(id);
    ShowTarget();
}

void RuneSynthesis::OnClickedSynthesis() {
    const auto target = GetTarget();
    if (!target) return;
    if (target->ReachedMaxLevel()) return ShowTips("rune.synthesis.reachMax");
    if (m_selectedMaterials.empty()) return ShowTips("rune.synthesis.selectedEmpty");
    const auto melt = [id = target->id, materials = m_selectedMaterials] {
        player<RuneUpgrades>().SynthesisRuneModel(id, materials);
    };
    if (!player<RuneUpgrades>().AskShowComfirmBox(m_selectedMaterials)) return melt();
    Dialogs::Current().Ask({.title = GetText("rune.synthesis.confirmTitle"),
                            .text = GetText("rune.synthesis.confirmDesc"),
                            .yes = melt,
                            .yesText = GetText("rune.synthesis.confirmSure"),
                            .noText = GetText("rune.synthesis.confirmCancel")});
}

void RuneSynthesis::OnSynthesisSuccess(Message&) {
    UpdateContents();
    ShowTips("rune.synthesis.success");
}

static const engine::RegisterComponent s_runeSynthesis =
    engine::ComponentFields<RuneSynthesis>("RuneSynthesis");

}  // namespace game
