#include "heroes/views/needs_to_save.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "heroes/hero_controller.h"

namespace game {

void TellHeroNeedsToSave(const void* sender, const std::string& heroId) {
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Hero_NeedsToSave, sender)
            .Add(Identifies::ShopParam, player<HeroController>().GetHeroModelByUUID(heroId)));
}

}  // namespace game
