#include "ui/alerts/common_alert.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

constexpr const char* DESCRIPTION = "Content/desc";
constexpr const char* LEFT = "Content/bar/Button (1)";
constexpr const char* RIGHT = "Content/bar/Button (2)";

void Paint(const ButtonCom* button, bool isGreen) {
    if (!button) return;
    if (auto* ground = button->GetNode().Get<engine::Image>())
        ground->SetSprite(SpriteCache::GetSprite(isGreen ? "btn_common_green" : "btn_common_purple"));
    if (auto* word = button->GetNode().Find<engine::Text>("Text"))
        word->SetOutlineColor(isGreen ? engine::Color{0x1d, 0x5a, 0x33} : engine::Color{0x3a, 0x1d, 0x74});
}

}  // namespace

void CommonAlert::OpenAlert(CommonAlertModel alertModel, const std::string& tag) {
    const std::string title = alertModel.title;
    BaseAlert::ShowAlert(MakeStandardAlert(title, "ab_ui.ab", "CommonAlertCom",
                                           std::make_shared<CommonAlertModel>(std::move(alertModel))),
                         tag);
}

void CommonAlert::CloseAlert(const std::string& tag) { BaseAlert::CloseAlert(tag); }

void CommonAlert::UpdateContents() {
    const auto shown = GetModel<CommonAlertModel>();
    if (!shown) return;
    SetText(DESCRIPTION, shown->desc);
    auto* left = FindPart<ButtonCom>(LEFT);
    auto* right = FindPart<ButtonCom>(RIGHT);
    SetLabel(left, shown->leftBtnText ? *shown->leftBtnText : GetText("rpg.common.CANCEL"));
    SetLabel(right, shown->rightBtnText ? *shown->rightBtnText : GetText("rpg.common.OK"));
    SetAction(left, shown->leftAction);
    SetAction(right, shown->rightAction);
    if (left) left->GetNode().SetActive(!shown->oneBtn);
    Paint(left, shown->isLeftGreen);
    Paint(right, !shown->isLeftGreen);
}

static const engine::RegisterComponent s_commonAlert = engine::ComponentFields<CommonAlert>("CommonAlert");

}  // namespace game
