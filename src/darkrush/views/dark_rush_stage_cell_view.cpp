#include "darkrush/views/dark_rush_stage_cell_view.h"

#include "engine/scene/component_type.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "engine/ui/image.h"

namespace game {
namespace {

constexpr float SECONDS = 0.5f, BESIDE = 0.6f;

}  // namespace

void DarkRushStageCellView::UpdateContent(engine::SpriteRef icon, bool isOpen) {
    auto* picture = GetNode().Find<engine::Image>("stageIcon");
    if (!picture) return;
    picture->SetSprite(std::move(icon));
    picture->SetGrey(!isOpen);
}

void DarkRushStageCellView::LetLordStepOut(bool isFocus) {
    ShowPart("halo", isFocus);
    ShowPart("stageIcon", !isFocus);
}

void DarkRushStageCellView::Place(engine::Vec2 position, bool isFocus) {
    GetNode().SetLocalPosition(position);
    GetNode().SetScale(isFocus ? 1 : BESIDE);
    LetLordStepOut(isFocus);
}

void DarkRushStageCellView::Move(engine::Vec2 position, bool isFocus, std::function<void()> onComplete) {
    Run(PlayMove(position, isFocus, std::move(onComplete)));
}

engine::Routine DarkRushStageCellView::PlayMove(engine::Vec2 position, bool isFocus,
                                                std::function<void()> onComplete) {
    LetLordStepOut(false);
    engine::Tween::Scale(GetNode(), isFocus ? 1 : BESIDE, SECONDS).Play();
    co_await engine::Tween::MoveLocal(GetNode(), position, SECONDS).Play();
    LetLordStepOut(isFocus);
    if (onComplete) onComplete();
}

static const engine::RegisterComponent s_darkRushStageCellView =
    engine::ComponentFields<DarkRushStageCellView>("DarkRushStageCellView");

}  // namespace game
