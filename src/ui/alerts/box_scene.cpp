#include "ui/alerts/box_scene.h"

#include <numeric>

#include "engine/scene/component_type.h"
#include "engine/scene/node.h"

namespace game {

void BoxScene::ShowPlaceOf(std::string_view question) {
    engine::Node* const places = GetNode().Find("places");
    if (!places || places->GetChildCount() == 0) return;
    const auto add = [](int sum, char letter) { return sum + static_cast<unsigned char>(letter); };
    const int shown = std::accumulate(question.begin(), question.end(), 0, add) % places->GetChildCount();
    for (int i = 0; i < places->GetChildCount(); ++i) places->GetChild(i)->SetActive(i == shown);
}

static const engine::RegisterComponent s_boxScene = engine::ComponentFields<BoxScene>("BoxScene");

}  // namespace game
