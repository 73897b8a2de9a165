#include "ui/element_size_filter.h"

#include "app/log_util.h"
#include "engine/scene/component_type.h"

namespace game {

void ElementSizeFilter::OnCreate() {
    engine::Node& node = GetNode();
    if (filterByRatio)
        LogUtil::LogDebug(LogUtil::EngineLog, node.GetName(), node.GetWidth(), node.GetHeight());
    if (filterByMaxWidth && node.GetWidth() > maxWidth) node.SetSize(engine::Axis::Horizontal, maxWidth);
}

static const engine::RegisterComponent s_elementSizeFilter =
    engine::ComponentFields<ElementSizeFilter>("ElementSizeFilter")
        .Field("filterByRatio", &ElementSizeFilter::filterByRatio)
        .Field("filterByMaxWidth", &ElementSizeFilter::filterByMaxWidth)
        .Field("maxWidth", &ElementSizeFilter::maxWidth)
        .Field("maxHeight", &ElementSizeFilter::maxHeight);

}  // namespace game
