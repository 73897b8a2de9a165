#pragma once
#include <memory>

#include "ui/alerts/alert_page_model.h"
#include "ui/base_component.h"

namespace game {

class ButtonCom;

// What stands in an alert's frame. Each kind of alert derives one, which draws itself from its own model.
class BaseAlertComponent : public BaseComponent {
  public:
    std::shared_ptr<BaseAlertComModel> model;
    int SortingLayerOrder = 0;  // of the alert; what isn't drawn by its canvas takes one more

    virtual void SetupListeners() {}
    virtual void UpdateContents() = 0;
    // Shows another model.
    void UpdateContents(std::shared_ptr<BaseAlertComModel> newModel);

  protected:
    // The model as the type that this content shows; logged when it is of another one.
    template <class Model>
    std::shared_ptr<Model> GetModel() const {
        auto typed = std::dynamic_pointer_cast<Model>(model);
        if (!typed) LogWrongModel();
        return typed;
    }

    // Without an action the button keeps what its template says.
    static void SetAction(ButtonCom* button, const std::function<void()>& action);
    static void SetLabel(ButtonCom* button, const std::string& text);

  private:
    void LogWrongModel() const;
};

}  // namespace game
