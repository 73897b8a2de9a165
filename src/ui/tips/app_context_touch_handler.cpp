#include "ui/tips/app_context_touch_handler.h"

#include "assets/packed_assets.h"
#include "engine/base/device.h"
#include "engine/figure/figure_views.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "ui/page_paths.h"

namespace game {
namespace {

constexpr const char* ANIMATION = "animation";
constexpr int POOL_AT_START = 3;

}  // namespace

void AppContextTouchHandler::OnStart() {
    for (int i = 0; i < POOL_AT_START; ++i) PutClickAnim(CreateClickAnim());
}

AppContextTouchHandler::Anim AppContextTouchHandler::CreateClickAnim() {
    if (!m_clickAnimTemplate)
        m_clickAnimTemplate = PackedAssets::LoadTemplate("ab_ui.ab", PagePaths::ClickAnim);
    engine::Node* node = m_clickAnimTemplate ? m_clickAnimTemplate->Instantiate(&GetNode()) : nullptr;
    if (!node) return nullptr;
    node->SetName("clickAnim");
    node->SetActive(false);
    return node->Get<engine::CanvasFigure>();
}

AppContextTouchHandler::Anim AppContextTouchHandler::GetClickAnim() {
    Anim anim;
    if (m_clickAnimPool.empty()) {
        anim = CreateClickAnim();
    } else {
        anim = m_clickAnimPool.front();
        m_clickAnimPool.pop_front();
    }
    if (anim) anim->GetNode().SetActive(true);
    return anim;
}

void AppContextTouchHandler::PutClickAnim(Anim anim) {
    if (!anim) return;
    anim->GetNode().SetActive(false);
    if (m_clickAnimPool.size() >= POOL_MAX_CAPCITY)
        anim->GetNode().Destroy();
    else
        m_clickAnimPool.push_back(anim);
}

void AppContextTouchHandler::PlayClickAnim(engine::Vec2 screenPosition) {
    if (m_animCoolingdown) return;
    m_animCoolingdown = true;
    const Anim anim = GetClickAnim();
    if (!anim) return;
    anim->GetNode().SetAnchoredPosition(GetTargetPos(screenPosition));
    m_clickAnimPlayList.emplace_back(anim, anim->GetFigure().Play(ANIMATION));
}

engine::Vec2 AppContextTouchHandler::GetTargetPos(engine::Vec2 screenPosition) const {
    const engine::Vec2 canvas = GetNode().GetSize();
    const engine::DeviceFacts& facts = engine::Device::Current().facts;
    return {canvas.x * screenPosition.x / float(facts.screenWidth) - canvas.x / 2,
            canvas.y * screenPosition.y / float(facts.screenHeight) - canvas.y / 2};
}

void AppContextTouchHandler::TouchBegin(engine::Vec2 screenPosition) {
    if (!std::exchange(m_clickEnd, false)) return;
    PlayClickAnim(screenPosition);
}

void AppContextTouchHandler::OnFrame() {
    PutFinishedAnims();
    if (!m_animCoolingdown) return;
    m_animTimer += engine::Engine::Current().GetDeltaTime();
    if (m_animTimer < ANIM_PLAY_INTERVAL) return;
    m_animCoolingdown = false;
    m_animTimer = 0;
}

// All play equally long: the first that began is the first that ends.
void AppContextTouchHandler::PutFinishedAnims() {
    while (!m_clickAnimPlayList.empty() && m_clickAnimPlayList.front().second.IsDone()) {
        PutClickAnim(m_clickAnimPlayList.front().first);
        m_clickAnimPlayList.pop_front();
    }
}

void AppContextTouchHandler::OnLateFrame() {
    const engine::PointerInput& pointer = engine::Engine::Current().GetPointer();
    if (pointer.GetPhase() == engine::PointerPhase::Began) TouchBegin(pointer.GetPosition());
    if (pointer.GetPhase() == engine::PointerPhase::Ended) TouchEnd();
}

static const engine::RegisterComponent s_appContextTouchHandler =
    engine::ComponentFields<AppContextTouchHandler>("AppContextTouchHandler");

}  // namespace game
