#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/node.h"

namespace engine {
class Template;
}

namespace game {

// Marks a cell of a ListViewCtrl.
class ListViewCell : public engine::Component {};

// A short list without scrolling: it shows as many cells as it is told, and keeps those that it doesn't need.
class ListViewCtrl : public engine::Component {
  public:
    using UpdateCell = std::function<void(int index, ListViewCell& cell)>;

    void SetContent(engine::Ref<engine::Node> content) { m_content = content; }
    void Register(std::shared_ptr<const engine::Template> cellTemplate, UpdateCell action);
    void Reload(int count);
    const std::vector<ListViewCell*>& CellViewList() const { return m_cellViewList; }

  private:
    void Show(ListViewCell& cell);

    engine::Ref<engine::Node> m_content;
    std::shared_ptr<const engine::Template> m_cellTemplate;
    UpdateCell m_updateCell;
    std::vector<ListViewCell*> m_cellViewList;
};

}  // namespace game
