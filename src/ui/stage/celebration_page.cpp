#include "ui/stage/celebration_page.h"

#include "app/texts.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "ui/buttons/common_button.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char* BANNER_ANIMATION = "animation";
constexpr const char* BANNER_EVENTS[] = {"hero", "bg_light", "star", "flag"};

}  // namespace

void CelebrationPage::ScaleIn(const engine::Ref<engine::Node>& part) {
    if (part) engine::Tween::Scale(*part, 1, SECONDS).Play();
}

void CelebrationPage::OnBannerEvent(const std::string& name) {
    if (name == "hero") ScaleIn(stage);
    if (name == "bg_light") ScaleIn(light);
    if (name == "star") ShowStars();
    if (name == "flag") {
        if (title) title->SetText(GetTitle());
        ScaleIn(titleBg);
    }
}

engine::Routine CelebrationPage::PlayBanner() {
    engine::Figure* figure = banner ? &banner->GetFigure() : nullptr;
    if (!figure || !figure->HasAnimation(BANNER_ANIMATION)) {
        for (const char* event : BANNER_EVENTS) OnBannerEvent(event);
        co_return;
    }
    figure->GetSignalled().RemoveAll();
    figure->GetSignalled().Add([this](const std::string& name) { OnBannerEvent(name); });
    co_await figure->Play(BANNER_ANIMATION);
}

engine::Routine CelebrationPage::FadeIn(engine::Ref<engine::CanvasGroup> part) {
    if (!part) co_return;
    co_await engine::TweenAlpha(*part, 1, SECONDS).Play();
}

engine::Routine CelebrationPage::ShowButton() {
    if (button) {
        button->SetLabel(GetText("rpg.common.OK"));
        Bind(button->OnClick(), [this] { ClosePage(); });
    }
    co_await FadeIn(buttonBar);
}

void CelebrationPage::ClosePage() { PageManager::ClosePage(GetPagePath()); }

static const engine::RegisterComponent s_celebrationPage =
    engine::ComponentFields<CelebrationPage>()
        .Field("titleBg", &CelebrationPage::titleBg)
        .Field("title", &CelebrationPage::title)
        .Field("stage", &CelebrationPage::stage)
        .Field("light", &CelebrationPage::light)
        .Field("banner", &CelebrationPage::banner)
        .Field("stars", &CelebrationPage::stars)
        .Field("buttonBar", &CelebrationPage::buttonBar)
        .Field("button", &CelebrationPage::button);

}  // namespace game
