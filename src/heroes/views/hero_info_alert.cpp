#include "heroes/views/hero_info_alert.h"

#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"

namespace game {

void HeroInfoAlert::UpdateContents() {
    const auto shown = GetModel<HeroInfoAlertModel>();
    const HeroModel* hero = shown ? player<HeroController>().GetHeroModelByUUID(shown->heroUUID) : nullptr;
    if (!hero) return;
    SetText("name", HeroTexts::GetHeroName(hero->configId));
    if (auto* face = FindPart<engine::Image>("hero"))
        face->SetSprite(IconLookups::GetHeroAvata(hero->photograph()));
    SetText("desc", GetText(fmt::format("hero.story.{}", hero->configId)));
}

static const engine::RegisterComponent s_heroInfoAlert =
    engine::ComponentFields<HeroInfoAlert>("HeroInfoAlert");

}  // namespace game
