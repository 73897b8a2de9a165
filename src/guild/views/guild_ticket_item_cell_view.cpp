#include "guild/views/guild_ticket_item_cell_view.h"

#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "ui/widgets/cell_row.h"

namespace game {

static constexpr float FAINT = 0.7f;

void GuildTicketItemCellView::UpdateContent(const GuildTicketItemCellViewModel& ticket) {
    ShowPart("bingo", ticket.luckyNumber);
    if (auto* look = GetNode().Get<engine::CanvasGroup>()) look->SetAlpha(ticket.isBlank ? FAINT : 1);
    const engine::Node* places = GetNode().Find("numberContent");
    const int count = places ? std::min(places->GetChildCount(), int(ticket.numberList.size())) : 0;
    for (int i = 0; i < count; ++i)
        if (auto* digit = places->GetChild(i)->Get<engine::Image>())
            digit->SetSprite(IconLookups::GetGuildTicketNumberSprite(ticket.numberList[size_t(i)]));
}

void GuildTicketItemCellView::ShowIn(engine::Node& place, const std::vector<int32_t>& numberList) {
    ShowCells<GuildTicketItemCellView>(place, "GuildTicketItemView",
                                       std::vector{GuildTicketItemCellViewModel{numberList}});
}

static const engine::RegisterComponent s_guildTicketItemCellView =
    engine::ComponentFields<GuildTicketItemCellView>("GuildTicketItemCellView");

}  // namespace game
