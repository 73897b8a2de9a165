/*
 * Shows a long list with few views, by making only what is in sight and using again what has left
 * it. The layout supplies frames through m_data, and the data source fills views that it dequeues
 * here, from a queue or else from a template. ReloadData puts all views away and asks for a
 * refresh; OnLateFrame does it, as it does when other items have come into sight, by adding views
 * and then collecting those no longer wanted. Init comes before the registering of templates,
 * because it forgets them.
 */
#include "ui/collection/collection_view.h"

#include <ranges>

#include "engine/base/log.h"
#include "engine/input/pointer.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/ui/image.h"
#include "ui/collection/collection_view_data.h"

namespace game {

using engine::Color;
using engine::Node;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr const char* POOL_NAME = "ReusablePool";
constexpr const char* SHADOW_SPRITE = "bg_shadow_u";
constexpr float SHADOW_HEIGHT = 10;
constexpr float TweenDuration = 0.8f;         // shadows while dragging
constexpr float TweenDismissDuration = 1.8f;  // and afterwards
constexpr Color TRANSPARENT{0, 0, 0, 0};
constexpr Color OPAQUE{255, 255, 255, 255};

// Joins both into one key, so "a" and "b" give "a/b" and the same identifier can serve several
// kinds. Cells are filed under their identifier alone.
std::string QueueName(std::string_view kind, std::string_view identifier) {
    return fmt::format("{}/{}", kind, identifier);
}

}  // namespace

// ------------------------------------------------------------------------------------------- reusable views

const std::string& CollectionReusableView::GetReuseIdentifier() {
    // A view without an identifier takes the name of its actual class, and keeps it. Those from
    // CreateView have already got the one they were asked for with.
    if (m_reuseIdentifier.empty()) m_reuseIdentifier = typeid(*this).name();
    return m_reuseIdentifier;
}

void CollectionReusableView::ApplyLayoutAttributes(const CollectionViewLayoutAttributes& attributes) {
    // The copy is needed later: ReuseView reads the kind from it, and IndexPathsForVisibleItems
    // the path.
    layoutAttributes = attributes;
    const Rect& frame = attributes.frame;
    Node& node = GetNode();
    node.SetInset(engine::Edge::Left, frame.x, frame.width);
    // Measured from the top edge, so a frame's y grows downwards, unlike the engine's own
    // coordinates.
    node.SetInset(engine::Edge::Top, frame.y, frame.height);
}

// --------------------------------------------------------------------------------------------------- set-up

CollectionView::CollectionView() = default;
// Defined here, where CollectionViewData is a complete type, as destroying m_data needs it.
CollectionView::~CollectionView() = default;

void CollectionView::Init(std::unique_ptr<CollectionViewLayout> layout, ICollectionViewDataSource* dataSource,
                          ICollectionViewDelegate* delegate) {
    m_reusablePool = GetNode().Find(POOL_NAME);
    if (!m_reusablePool) {
        engine::LogWarning(fmt::format("{} has no child {}", GetNode().GetPath(), POOL_NAME));
        // A template without a pool still works, as the missing node is made here.
        m_reusablePool = GetNode().CreateChild(POOL_NAME);
    }
    // An inactive pool hides whatever is moved into it, so views needn't be switched off one by
    // one.
    m_reusablePool->SetActive(false);
    m_cellTemplatesDict.clear();
    m_supplementaryViewTemplateDict.clear();
    m_cellReuseQueue.clear();
    m_supplementaryViewReuseQueue.clear();
    m_allVisibleViews.clear();
    m_oldVisibleLayoutAttributesList.clear();
    // Source and delegate are set before the layout, which prepares its data as soon as it is set.
    SetDataSource(dataSource);
    SetDelegate(delegate);
    SetCollectionViewLayout(std::move(layout));
    if (showDragShadow) CreateShadows();
}

void CollectionView::SetDataSource(ICollectionViewDataSource* dataSource) {
    // Setting the same source again causes no reload; for changed contents, call ReloadData.
    if (m_dataSource == dataSource) return;
    m_dataSource = dataSource;
    m_requiresReload = true;
}

ICollectionViewDelegateFlowLayout* CollectionView::GetFlowLayoutDelegate() const {
    // Null if the delegate doesn't implement the flow layout's interface.
    return dynamic_cast<ICollectionViewDelegateFlowLayout*>(m_delegate);
}

void CollectionView::SetCollectionViewLayout(std::unique_ptr<CollectionViewLayout> layout, bool) {
    if (!layout) return;
    // The old data refers to the old layout, so it has to go before that layout is replaced.
    m_data.reset();
    m_layout = std::move(layout);
    m_layout->collectionView = this;
    m_data = std::make_unique<CollectionViewData>(*this, *m_layout);
    m_data->PrepareToLoadData();
}

void CollectionView::RegisterTemplateForCell(const std::string& reuseIdentifier, TemplateRef cellTemplate) {
    // Registering an identifier again replaces its template; cells already made stay as they are.
    m_cellTemplatesDict[reuseIdentifier] = std::move(cellTemplate);
}

void CollectionView::RegisterTemplateForSupplementaryView(std::string_view kind,
                                                          std::string_view reuseIdentifier,
                                                          TemplateRef viewTemplate) {
    m_supplementaryViewTemplateDict[QueueName(kind, reuseIdentifier)] = std::move(viewTemplate);
}

// ------------------------------------------------------------------------------------------- each frame

void CollectionView::OnFrame() {
    // A reload that was asked for waits until a cell template is registered, since cells couldn't
    // be made without one. The flag stays set until then.
    if (m_requiresReload && !m_cellTemplatesDict.empty()) ReloadData();
}

void CollectionView::OnLateFrame() {
    // The base class goes first, so the visible part is worked out after its scrolling for this
    // frame.
    CustomScrollRect::OnLateFrame();
    // A requested refresh skips the comparison, and so also updates views whose items are the same
    // but whose frames have changed.
    if (!m_requiresRefresh && !IsNeedUpdateVisibleCells()) return;
    m_requiresRefresh = false;  // a reload from inside asks for the next one
    UpdateVisibleCells();
}

void CollectionView::ReloadData() {
    InvalidateLayout();
    // The last one first: then each row gets its own cell back, with whatever moves there.
    const auto allVisibleViews = std::exchange(m_allVisibleViews, {});
    // TakeFromQueue takes the view put in last. Rows 0, 1, 2 go in as 2, 1, 0, so row 0 is the
    // first to come out again. The list was emptied beforehand, so code called by PrepareForReuse
    // finds nothing shown.
    for (const ShownView& shown : std::views::reverse(allVisibleViews))
        if (shown.view) ReuseView(*shown.view, shown.key.type);
    // Nothing is shown now, also if nothing is in sight until later.
    m_oldVisibleLayoutAttributesList.clear();
    m_requiresReload = false;
    // Nothing is filled here: the new cells come with the next OnLateFrame, so several reloads
    // before it cost only one filling.
    m_requiresRefresh = true;
}

void CollectionView::InvalidateLayout() {
    if (m_data) m_data->Invalidate();
}

void CollectionView::SetDirty() {
    if (IsActive()) GetNode().MarkLayout();
}

void CollectionView::UpdateScrollContent() {
    Node* content = GetContent();
    if (!content || !m_layout) return;
    const Vec2 size = m_layout->CollectionViewContentSize();
    // Only an axis that scrolls takes the layout's size; on the other one the content keeps its
    // own.
    if (IsVertical()) content->SetSize(engine::Axis::Vertical, size.y);
    if (IsHorizontal()) content->SetSize(engine::Axis::Horizontal, size.x);
}

Rect CollectionView::GetVisibleRect() const {
    const Rect& view = GetViewBounds();
    const Rect& content = GetContentBounds();
    // Turns the engine's upward y into the layout's, which counts down from the top of the
    // content: with the content's top at 500 and the view's at 300, the visible part starts at
    // 200. An axis that doesn't scroll starts at 0.
    return {IsHorizontal() ? view.x - content.x : 0, IsVertical() ? content.MaxY() - view.MaxY() : 0,
            view.width, view.height};
}

const CollectionView::AttributesList* CollectionView::GetVisibleLayoutAttributesList() {
    if (!m_data) return nullptr;
    // The content is resized first, because the visible rectangle is measured against its bounds.
    UpdateScrollContent();
    // The result points into m_data, so whoever runs foreign code while using it has to copy it
    // first.
    return &m_data->LayoutAttributesForElementsInRect(GetVisibleRect());
}

// Whether an item has come into sight or left it. Its place counts only after a reload or during a drag.
bool CollectionView::IsNeedUpdateVisibleCells() {
    const AttributesList* list = GetVisibleLayoutAttributesList();
    // An empty result counts as no change, so the views shown last stay.
    if (!list || list->empty()) return false;
    if (m_oldVisibleLayoutAttributesList.size() != list->size()) return true;
    // With equal counts, one old path that is missing now is enough: going from rows 0 to 4 to
    // rows 1 to 5, row 0 is missing.
    return !std::all_of(m_oldVisibleLayoutAttributesList.begin(), m_oldVisibleLayoutAttributesList.end(),
                        [&](const auto& old) {
                            return std::any_of(list->begin(), list->end(), [&](const auto& now) {
                                return now.indexPath == old.indexPath;
                            });
                        });
}

void CollectionView::UpdateVisibleCells() {
    const AttributesList* visible = GetVisibleLayoutAttributesList();
    if (!visible || visible->empty()) return;
    // The data source may reload from inside, so it works on a list of its own.
    const AttributesList list = *visible;
    // The order matters: this marks what is wanted, and the next call removes the rest. A view
    // that leaves now is therefore free only for a later update.
    AddNewViews(list);
    DetectAndReuseItems();
    // After a reload from inside this list is out of date, but m_requiresRefresh is set then, and
    // the next frame doesn't compare.
    m_oldVisibleLayoutAttributesList = list;
}

// The pointer leads into the vector and is good only until an entry is added or removed.
CollectionView::ShownView* CollectionView::FindShown(const CollectionViewItemKey& key) {
    const auto found = std::find_if(m_allVisibleViews.begin(), m_allVisibleViews.end(),
                                    [&](const ShownView& shown) { return shown.key == key; });
    return found == m_allVisibleViews.end() ? nullptr : &*found;
}

void CollectionView::AddNewViews(const AttributesList& list) {
    // Everything counts as gone until the list below names it again.
    for (ShownView& shown : m_allVisibleViews) shown.isWanted = false;
    for (const CollectionViewLayoutAttributes& attributes : list) {
        const auto key = CollectionViewItemKey::ForLayoutAttributes(attributes);
        const ShownView* known = FindShown(key);
        CollectionReusableView* view = known ? known->view.Get() : nullptr;
        // Also replaces a view that was destroyed while its entry remained.
        if (!view) view = CreatePreparedView(attributes);
        if (m_requiresRefresh) {  // who filled it has reloaded: all are filled anew
            // A view just made isn't in m_allVisibleViews yet, so it would be lost if it weren't
            // put away here.
            if (view) ReuseView(*view, key.type);
            return;
        }
        // The source gave no view; the item stays blank until a later update asks again.
        if (!view) continue;
        // Searched again, because the data source has run since and may have changed the vector,
        // which would leave the first pointer dangling.
        ShownView* shown = FindShown(key);
        if (!shown) shown = &m_allVisibleViews.emplace_back(ShownView{key, nullptr});
        shown->view = view;
        shown->isWanted = true;
        // A view needn't come from the dequeue methods, so its parent is set here for all.
        view->GetNode().SetParent(GetContent());
        view->ApplyLayoutAttributes(attributes);
    }
}

void CollectionView::DetectAndReuseItems() {
    for (size_t i = 0; i < m_allVisibleViews.size();) {
        if (m_allVisibleViews[i].isWanted) {
            ++i;
            continue;
        }
        // Copied and erased before the view is put away, so the entry is gone by the time
        // PrepareForReuse runs. The index stays, as the next entry has moved into this place.
        const ShownView left = m_allVisibleViews[i];
        m_allVisibleViews.erase(m_allVisibleViews.begin() + ptrdiff_t(i));
        if (left.view) ReuseView(*left.view, left.key.type);
    }
}

CollectionReusableView* CollectionView::CreatePreparedView(const CollectionViewLayoutAttributes& attributes) {
    // Without a source nothing can be filled, and the items are skipped.
    if (!m_dataSource) return nullptr;
    switch (attributes.elementCategory) {
        case CollectionViewItemType::Cell:
            return m_dataSource->CellForItemAtIndexPath(attributes.indexPath, *this);
        case CollectionViewItemType::SupplementaryView:
            return m_dataSource->ViewForSupplementaryElement(attributes.elementKind, attributes.indexPath,
                                                             *this);
        default:
            return nullptr;
    }
}

// ------------------------------------------------------------------------------------------ reusing views

void CollectionView::ReuseView(CollectionReusableView& view, CollectionViewItemType type) {
    const std::string& identifier = view.GetReuseIdentifier();
    if (identifier.empty()) return;
    const bool isCell = type == CollectionViewItemType::Cell;
    view.GetNode().SetParent(m_reusablePool.Get(), true);
    view.PrepareForReuse();
    // A supplementary view goes back under its kind and identifier, the same key that
    // DequeueReusableSupplementaryView looks for. The kind comes from the attributes applied last.
    if (isCell)
        m_cellReuseQueue[identifier].emplace_back(&view);
    else
        m_supplementaryViewReuseQueue[QueueName(view.layoutAttributes.elementKind, identifier)].emplace_back(
            &view);
}

CollectionReusableView* CollectionView::TakeFromQueue(ReuseQueues& queues, const std::string& identifier) {
    const auto queue = queues.find(identifier);
    if (queue == queues.end()) return nullptr;
    while (!queue->second.empty()) {
        CollectionReusableView* view = queue->second.back().Get();
        queue->second.pop_back();
        // A view may have been destroyed while it waited; its empty entry is dropped and the next
        // one tried.
        if (!view) continue;
        // Leaving the inactive pool is what makes the view visible again.
        view->GetNode().SetParent(GetContent());
        return view;
    }
    return nullptr;
}

CollectionReusableView* CollectionView::CreateView(const TemplateRef* viewTemplate,
                                                   const std::string& identifier, const std::string& name) {
    if (!viewTemplate || !*viewTemplate) {
        engine::LogWarning(fmt::format("{} has no template for {}", GetNode().GetPath(), identifier));
        return nullptr;
    }
    Node* made = (*viewTemplate)->Instantiate(GetContent());
    CollectionReusableView* view = made ? made->Get<CollectionReusableView>() : nullptr;
    if (!view) {
        engine::LogWarning(fmt::format("{} is no template of a cell", (*viewTemplate)->GetPath()));
        // The copy already hangs in the content, so without this a useless node would stay in the
        // list.
        if (made) made->Destroy();
        return nullptr;
    }
    // With this, ReuseView later files the view in the queue that was asked here.
    view->SetReuseIdentifier(identifier);
    made->SetName(name);
    return view;
}

CollectionViewCell* CollectionView::DequeueReusableCellWithReuseIdentifier(const std::string& identifier,
                                                                           IndexPath indexPath) {
    CollectionReusableView* view = TakeFromQueue(m_cellReuseQueue, identifier);
    // Only an empty queue leads to a new instance, so about as many cells are made as are in sight
    // at once.
    if (!view) {
        const auto found = m_cellTemplatesDict.find(identifier);
        view = CreateView(found == m_cellTemplatesDict.end() ? nullptr : &found->second, identifier,
                          fmt::format("Cell_{}", m_numCellInstancesCreated + 1));
        if (!view) return nullptr;
        // Counted only on success, so the names run Cell_1, Cell_2 and so on without gaps.
        ++m_numCellInstancesCreated;
    }
    // The frame is set before the source fills the cell, so it can already rely on its size. If
    // the layout has no attributes for the path, a reused cell keeps its old ones.
    if (const auto attributes = m_layout->LayoutAttributesForItemAtIndexPath(indexPath))
        view->ApplyLayoutAttributes(*attributes);
    // Null if the template's component is a reusable view but no cell.
    return dynamic_cast<CollectionViewCell*>(view);
}

CollectionReusableView* CollectionView::DequeueReusableSupplementaryView(std::string_view kind,
                                                                         std::string_view identifier,
                                                                         IndexPath indexPath) {
    const std::string name = QueueName(kind, identifier);
    CollectionReusableView* view = TakeFromQueue(m_supplementaryViewReuseQueue, name);
    if (!view) {
        const auto found = m_supplementaryViewTemplateDict.find(name);
        // The template is searched by the joined name, but the view gets the plain identifier, as
        // ReuseView adds the kind itself.
        view = CreateView(found == m_supplementaryViewTemplateDict.end() ? nullptr : &found->second,
                          std::string(identifier), "Header");
        if (!view) return nullptr;
    }
    if (const auto attributes = m_layout->LayoutAttributesForSupplementaryView(kind, indexPath))
        view->ApplyLayoutAttributes(*attributes);
    return view;
}

// -------------------------------------------------------------------------------------------------- queries

int CollectionView::NumberOfSections() { return m_data ? m_data->NumberOfSections() : 0; }
int CollectionView::NumberOfItemsInSection(int section) {
    // Without a layout there is no data, and the list counts as empty.
    return m_data ? m_data->NumberOfItemsInSection(section) : 0;
}

std::optional<CollectionViewLayoutAttributes> CollectionView::LayoutAttributesForItem(IndexPath indexPath) {
    if (!m_layout) return {};
    return m_layout->LayoutAttributesForItemAtIndexPath(indexPath);
}

std::optional<CollectionViewLayoutAttributes> CollectionView::LayoutAttributesForSupplementary(
    std::string_view kind, IndexPath indexPath) {
    if (!m_layout) return {};
    return m_layout->LayoutAttributesForSupplementaryView(kind, indexPath);
}

CollectionViewCell* CollectionView::CellForItemAtIndexPath(IndexPath indexPath) const {
    // Searches only what is shown, so an item out of sight gives null even if the source has it.
    for (const ShownView& shown : m_allVisibleViews)
        if (shown.key == CollectionViewItemKey::ForCell(indexPath))
            return dynamic_cast<CollectionViewCell*>(shown.view.Get());
    return nullptr;
}

std::optional<IndexPath> CollectionView::IndexPathForCell(const CollectionViewCell* cell) const {
    for (const ShownView& shown : m_allVisibleViews)
        if (cell && shown.view.Get() == cell) return shown.key.indexPath;
    return {};
}

std::optional<IndexPath> CollectionView::IndexPathForItemAtPoint(Vec2 point) {
    if (!m_layout) return {};
    // The point is in the layout's coordinates, down from the top of the content. It is searched
    // as a square of one unit, and of several hits the last one wins.
    const AttributesList found = m_layout->LayoutAttributesForElementsInRect({point.x, point.y, 1, 1});
    if (found.empty()) return {};
    return found.back().indexPath;
}

std::vector<CollectionViewCell*> CollectionView::VisibleCells() const {
    std::vector<CollectionViewCell*> cells;
    for (const ShownView& shown : m_allVisibleViews) {
        auto* cell = dynamic_cast<CollectionViewCell*>(shown.view.Get());
        if (cell && shown.key.type == CollectionViewItemType::Cell &&
            cell->GetNode().GetRect().Overlaps(GetNode().GetRect()))
            cells.push_back(cell);
    }
    return cells;
}

std::vector<IndexPath> CollectionView::IndexPathsForVisibleItems() const {
    std::vector<IndexPath> paths;
    // Takes the path from the attributes that the cell got last.
    for (const CollectionViewCell* cell : VisibleCells()) paths.push_back(cell->layoutAttributes.indexPath);
    return paths;
}

// -------------------------------------------------------------------------------------------- drag shadows

void CollectionView::CreateShadows() {
    const auto create = [&](const char* name, float edge) {
        // Made in the view and not in the content, so the shadows stay put while the list scrolls.
        Node* shadow = GetViewRect().CreateChild(name);
        // Stretched from left to right at one edge: 1 is the top, 0 the bottom. With a width delta
        // of 0 it is as wide as the view.
        shadow->SetAnchors({0, edge}, {1, edge});
        shadow->SetPivot({0.5f, 0.5f});
        shadow->SetSizeDelta({0, SHADOW_HEIGHT});
        // Moves the strip's middle inwards by half its height: at the top to -5, so that it covers
        // the 10 units just inside the edge.
        shadow->SetAnchoredPosition({0, edge > 0 ? -SHADOW_HEIGHT / 2 : SHADOW_HEIGHT / 2});
        auto* image = shadow->Add<engine::Image>();
        if (auto* assets = engine::Engine::Current().GetAssets())
            image->SetSprite(assets->FindSprite(SHADOW_SPRITE));
        // Otherwise the strip would catch touches meant for the cells below it.
        image->SetTouchTarget(false);
        image->SetColor(TRANSPARENT);
        return image;
    };
    m_UpShadowImage = create("up_shadow", 1);
    m_DownShadowImage = create("down_shadow", 0);
    // The same picture serves below, turned upside down.
    m_DownShadowImage->GetNode().SetScale(Vec2{1, -1});
}

void CollectionView::OnDrag(engine::PointerEvent& event) {
    // During a drag each frame places the views anew, even if the same items stay in sight.
    m_requiresRefresh = true;
    CustomScrollRect::OnDrag(event);
    // A downward movement shows the upper shadow; any other, also a purely sideways one, shows the
    // lower.
    ShowShadow(event.delta.y < 0);
}

void CollectionView::OnEndDrag(engine::PointerEvent& event) {
    CustomScrollRect::OnEndDrag(event);
    DismissShadows();
}

void CollectionView::ShowShadow(bool isUpShadow) {
    // One shadow fades in while the other fades out, so a change of direction swaps them.
    FadeShadows(isUpShadow ? TRANSPARENT : OPAQUE, isUpShadow ? OPAQUE : TRANSPARENT, TweenDuration);
}

void CollectionView::DismissShadows() { FadeShadows(TRANSPARENT, TRANSPARENT, TweenDismissDuration); }

// Every step of a drag starts anew from where the last fade got to.
void CollectionView::FadeShadows(Color up, Color down, float seconds) {
    // Without showDragShadow there are no images, and drags fade nothing.
    if (!m_UpShadowImage || !m_DownShadowImage) return;
    // Otherwise the old fade and the new one would both set the colour of the same images.
    m_shadowFade.Stop();
    m_shadowFade = engine::TweenColor(*m_UpShadowImage, up, seconds)
                       .Together(engine::TweenColor(*m_DownShadowImage, down, seconds))
                       .Play();
}

static const engine::RegisterComponent s_collectionView =
    engine::ComponentFields<CollectionView, CustomScrollRect>("CollectionView")
        .Field("showDragShadow", &CollectionView::showDragShadow);
// The identifier goes through its setter, so a template can name it and the class name isn't used.
static const engine::RegisterComponent s_collectionReusableView =
    engine::ComponentFields<CollectionReusableView>("CollectionReusableView")
        .Field("reuseIdentifier", &CollectionReusableView::SetReuseIdentifier);

}  // namespace game
