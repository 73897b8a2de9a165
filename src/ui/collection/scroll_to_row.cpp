#include "ui/collection/scroll_to_row.h"

#include "ui/collection/collection_view.h"
#include "ui/collection/collection_view_layout.h"

namespace game {

engine::Routine ScrollToRow(engine::Ref<CollectionView> list, int row) {
    // It gets its rows with the next frame, and its length with the one after it.
    for (int frame = 0; frame < 2; ++frame) co_await engine::NextFrame();
    if (!list || !list->GetLayout()) co_return;
    const auto place = list->LayoutAttributesForItem({.row = row});
    const float hidden =
        list->GetLayout()->CollectionViewContentSize().y - list->GetViewRect().GetRect().height;
    if (place && hidden > 0)
        list->SetVerticalNormalizedPosition(1 - std::clamp(place->frame.y / hidden, 0.0f, 1.0f));
}

}  // namespace game
