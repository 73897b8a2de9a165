#include "ui/template_tracking.h"

#include "engine/scene/component_type.h"

namespace game {

static const engine::RegisterComponent s_templateTracking =
    engine::ComponentFields<TemplateTracking>("TemplateTracking")
        .Field("source", &TemplateTracking::sourceTemplateName)
        .Field("ignored", &TemplateTracking::ignoreTemplateTracking);

}  // namespace game
