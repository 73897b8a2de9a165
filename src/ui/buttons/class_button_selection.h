#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class Image;
}

namespace game {

class ButtonCom;

struct ClassButtonSelectionViewModel {
    engine::SpriteRef icon;
    engine::SpriteRef bg;
    int32_t classID = 0;
    std::string backName;  // the class's own ground, for its owner
    std::function<void(int32_t)> selectionAction;
};

// A hero class as a square button, or as a mere icon when it has no action.
class ClassButtonSelectionView : public BaseView {
  public:
    bool IsInited() const { return bool(m_bg); }
    void Init(float width, float height, float iconMargin);
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, int32_t classID,
                        std::function<void(int32_t)> selectionAction);
    void OnClickButton();

  private:
    engine::Ref<engine::Image> m_bg, m_icon;
    engine::Ref<ButtonCom> m_button;
    std::function<void(int32_t)> m_selectionAction;
    int32_t m_classID = 0;
};

// A row of them to filter heroes or gear with. Which one looks chosen is up to its owner, who changes the
// grounds in the models and has the row updated. The layout on its node places the buttons.
class ClassButtonSelectionListView : public BaseView {
  public:
    using ViewModels = std::vector<ClassButtonSelectionViewModel>;

    bool IsInited() const { return m_viewModels && !m_views.empty(); }
    // Shares the list with its owner.
    void Init(std::shared_ptr<ViewModels> viewModels, float height);
    void UpdateContents();

  private:
    std::vector<engine::Ref<ClassButtonSelectionView>> m_views;
    std::shared_ptr<ViewModels> m_viewModels;
};

}  // namespace game
