/*
 * Ties the badge at a path to a type and an id, and has it updated at once.
 */
#include "book/views/book_badge.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "engine/scene/node.h"
#include "ui/badges/badge_component_view.h"

namespace game {

void ShowBookBadge(engine::Node& view, const char* path, BadgeType type, const char* key, int32_t id) {
    auto* badge = view.Find<BadgeComponentView>(path);
    if (!badge) return;
    badge->SetType(type);
    badge->userData = id;
    // Handed straight to this badge instead of being sent around, so no other one has to answer.
    const Message question =
        TypableMessage(MessageType::View_UpdateBadge).Add(Identifies::BADGE_TYPE, type).Add(key, id);
    badge->UpdateContent(&question);
}

}  // namespace game
