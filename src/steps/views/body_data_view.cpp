#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "steps/fitness_controller.h"
#include "steps/personal_healthy_data_model.h"
#include "steps/views/body_data_alert.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/base_view.h"
#include "ui/widgets/wheel_picker.h"

namespace game {
namespace {

using Body = PersonalHealthyDataModel;
using Unit = FitnessController::PickerUnit;

std::vector<std::string> ToTexts(const std::vector<int>& numbers, const char* before) {
    std::vector<std::string> texts;
    for (const int number : numbers) texts.push_back(before + std::to_string(number));
    return texts;
}

}  // namespace

// The player's sex, height and weight: what his steps burn follows from them.
class HealthBasicSetSettingContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        BindClick("gender/male", [this] { ChooseGender(Body::MALE); });
        BindClick("gender/female", [this] { ChooseGender(Body::FEMALE); });
        BindClick("Save", [this] { OnSaveClicked(); });
        BindClick("Cancel", [this] { UpdateContents(); });

        FitnessController& fitness = player<FitnessController>();
        SetupUnits("height/units", {"cm", "ft"}, int(fitness.HUnit()), [this](int row) {
            player<FitnessController>().SetHeightUnit(Unit(row));
            RefreshHeightDataPicker(true);
        });
        SetupUnits("weight/units", {"kg", "lbs"}, int(fitness.WUnit()) - FitnessController::UNIT_OFFSET,
                   [this](int row) {
                       player<FitnessController>().SetWeightUnit(Unit(row + FitnessController::UNIT_OFFSET));
                       RefreshWeightDataPicker(true);
                   });
        UpdateContents(false);
    }

  private:
    // What is stored; whatever was chosen but not saved is forgotten.
    void UpdateContents(bool isAnimated = true) {
        const Body* const body = GetBody();
        ChooseGender(body && body->Gender() > Body::MALE ? Body::FEMALE : Body::MALE);
        RefreshHeightDataPicker(isAnimated);
        RefreshWeightDataPicker(isAnimated);
    }
    void RefreshHeightDataPicker(bool isAnimated) {
        const FitnessController& fitness = player<FitnessController>();
        ShowNumbers("height/values", ToTexts(fitness.GetHeightData(), ""),
                    fitness.GetHeightDataIndex(GetBody()), isAnimated);
        ShowNumbers("height/decimals", ToTexts(FitnessController::GetPickerDecimalData(), "."),
                    fitness.GetHeightDecimalDataIndex(GetBody()), isAnimated);
    }
    void RefreshWeightDataPicker(bool isAnimated) {
        const FitnessController& fitness = player<FitnessController>();
        ShowNumbers("weight/values", ToTexts(fitness.GetWeightData(), ""),
                    fitness.GetWeightDataIndex(GetBody()), isAnimated);
        ShowNumbers("weight/decimals", ToTexts(FitnessController::GetPickerDecimalData(), "."),
                    fitness.GetWeightDecimalDataIndex(GetBody()), isAnimated);
    }

    void OnSaveClicked() {
        FitnessController& fitness = player<FitnessController>();
        Body body;
        body.SetGender(m_gender);
        const double height = GetChosen("height", fitness.GetHeightData());
        fitness.HUnit() == Unit::FT ? body.SetFT(height) : body.SetCM(height);
        const double weight = GetChosen("weight", fitness.GetWeightData());
        fitness.WUnit() == Unit::LBS ? body.SetLBS(weight) : body.SetKG(weight);
        fitness.SavePersonalData(body);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_RefreshFitnessReport, this));
        ShowTips("health.basicSet.setting.saveSuccess");
        UpdateContents();
    }
    double GetChosen(const std::string& area, const std::vector<int>& values) const {
        const auto* const whole = GetNode().Find<WheelPicker>(area + "/values");
        const auto* const decimals = GetNode().Find<WheelPicker>(area + "/decimals");
        return values[size_t(whole->GetSelected())] + decimals->GetSelected() / 10.0;
    }

    void ChooseGender(int32_t gender) {
        m_gender = gender;
        ShowGender("gender/male", gender == Body::MALE, "bg_male");
        ShowGender("gender/female", gender == Body::FEMALE, "bg_female");
    }
    void ShowGender(const char* path, bool isChosen, const char* ground) {
        engine::Node* const button = GetNode().Find(path);
        if (!button) return;
        if (engine::Node* mark = button->Find("selector")) mark->SetActive(isChosen);
        if (auto* image = button->Get<engine::Image>())
            image->SetSprite(SpriteCache::GetSprite(isChosen ? ground : "icon_selected_sex"));
    }

    const Body* GetBody() const { return AppState::CurrentUserContext()->model().personal.get(); }
    void SetupUnits(const char* path, const std::vector<std::string>& units, int chosen,
                    std::function<void(int)> choose) {
        auto* const picker = GetNode().Find<WheelPicker>(path);
        if (!picker) return;
        picker->Show(units);
        picker->ScrollTo(chosen, false);
        Bind(picker->OnSelect(), std::move(choose));
    }
    void ShowNumbers(const char* path, const std::vector<std::string>& numbers, int chosen, bool isAnimated) {
        auto* const picker = GetNode().Find<WheelPicker>(path);
        if (!picker) return;
        picker->Show(numbers);
        picker->ScrollTo(chosen, isAnimated);
    }

    int32_t m_gender = Body::MALE;
};

// The same in a pop-up of its own.
class HealthSetting : public BaseAlertComponent {
  public:
    void UpdateContents() override {}
};

void OpenBodyData() {
    AlertPageModel alert{.title = GetText("fitness.report.personaldata.title"), .range = {0, 0, 690, 880}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HealthSetting";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::HEALTH_SETTING);
}

static const engine::RegisterComponent s_healthBasicSetSettingContentView =
    engine::ComponentFields<HealthBasicSetSettingContentView>("HealthBasicSetSettingContentView");
static const engine::RegisterComponent s_healthSetting =
    engine::ComponentFields<HealthSetting>("HealthSetting");

}  // namespace game
