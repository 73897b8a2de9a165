/*
 * Feeds a CollectionView from a count and a fill function. Show stores the count, waits a frame
 * and reloads; the list then asks back for sizes and cells while it lays itself out.
 */
#include "ui/collection/cell_grid.h"

#include "assets/packed_assets.h"
#include "engine/scene/node.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace game {

engine::Routine CellGrid::Show(engine::Node& view, int count) {
    // The view may be destroyed during the wait, which a plain pointer wouldn't tell.
    const engine::Ref<engine::Node> shown(&view);
    m_count = count;
    co_await engine::NextFrame();
    if (CollectionView* list = shown ? FindList(*shown) : nullptr) list->ReloadData();
}

CollectionView* CellGrid::FindList(engine::Node& view) {
    // Set-up happens once; after that, the same list is returned whatever view is passed, as long
    // as it exists.
    if (m_list) return m_list.Get();
    m_list = view.Get<CollectionView>();
    if (!m_list) m_list = view.Find<CollectionView>("CollectionView");
    if (!m_list) return nullptr;
    m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
    // Has to follow Init, which empties the table of templates.
    m_list->RegisterTemplateForCell(m_look.cell, PackedAssets::LoadTemplate(m_look.bundle, m_look.cell));
    return m_list.Get();
}

CollectionViewCell* CellGrid::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    CollectionViewCell* cell = list.DequeueReusableCellWithReuseIdentifier(m_look.cell, path);
    // Who scrolls asks for cells that are gone, until the next frame shows the shorter list.
    if (cell && path.row < m_count) m_fill(*cell, path.row);
    return cell;
}

engine::Vec2 CellGrid::SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) {
    const float width = m_look.size.x;
    return {width > 0 ? width : list.GetNode().GetWidth(), m_look.size.y};
}

}  // namespace game
