#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "battle/team/formation_edit_view_model.h"
#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class ButtonCom;

// One place of a team as a square: a lock, a plus, or the face of whoever stands there with a button that
// sends him away.
class FormationIconView : public BaseView {
  public:
    struct Model {
        engine::SpriteRef icon;
        float iconInset = 0;
        CustomDouble price = 0;  // of a place that can be bought; 0 shows none
        bool canLeave = false;   // shows the button that sends him away
        bool isSelected = false;
    };

    void Init(float side);
    void UpdateContents(const Model& model);

    ButtonCom& GetActionButton() const { return *m_actionButton; }
    ButtonCom& GetRemoveButton() const { return *m_removeButton; }

  private:
    void Resize(engine::Image& image, float inset) const;

    float m_side = 0;
    engine::Ref<ButtonCom> m_actionButton, m_removeButton;
    engine::Ref<engine::Image> m_border, m_icon;
    engine::Ref<engine::Text> m_price;
};

// All places of a team that is being changed. It only draws them and tells what was touched; its host changes
// the team and has it drawn again.
class FormationEditView : public BaseView {
  public:
    using OnClickedDelegate = std::function<void(int slot)>;

    OnClickedDelegate onActionButtonClick;  // on a place
    OnClickedDelegate onRemoveButtonClick;  // on the button that sends somebody away

    bool IsInited() const { return !m_icons.empty(); }
    void UpdateContents(const FormationEditViewModel& team, bool showRemove = true);

  protected:
    engine::Node& AddIcon(float side);

  private:
    virtual engine::SpriteRef GetFace(const std::string& id) const = 0;
    FormationIconView::Model GetModel(const FormationEditViewModel& team, int slot) const;

    std::vector<engine::Ref<FormationIconView>> m_icons;
};

// Heroes stand as on the field: those in front on the right.
class PVEHeroFormationEditView : public FormationEditView {
  public:
    void Init(float width, float height, const FormationEditViewModel& team);

  private:
    engine::SpriteRef GetFace(const std::string& heroId) const override;
};

// Pets stand in the order of their template's layout.
class PetFormationEditView : public FormationEditView {
  public:
    void Init(float side, int capacity);

  private:
    engine::SpriteRef GetFace(const std::string& petId) const override;
};

}  // namespace game
