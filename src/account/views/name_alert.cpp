#include "account/views/name_alert.h"

#include "account/player_name.h"
#include "account/profile_updates.h"
#include "app/app_state.h"
#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "ui/alerts/base_alert.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

constexpr const char* TAG = "NameAlert";
constexpr int TIPS_ORDER = 30;  // above the story

struct NameAlertModel : BaseAlertComModel {
    std::function<void()> callback;
};

void SetToDefaultAndSave() {
    UserModel& model = AppState::CurrentUserContext()->model();
    model.userName = PlayerName::GetDefault();
    SaveUserModelOnly(model);
}

}  // namespace

void NameAlert::OpenAlert(std::function<void()> callback) {
    auto model = std::make_shared<NameAlertModel>();
    model->callback = std::move(callback);
    AlertPageModel alert{.title = GetText("setting.account.name.title"), .range = {0, 0, 540, 612}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "NameAlert";
    alert.hideCloseButton = true;
    alert.model = model;
    BaseAlert::ShowAlert(alert, TAG, true);
}

void NameAlert::CloseAlert() { BaseAlert::CloseAlert(TAG); }

void NameAlert::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&NameAlert::OnSuccess>(MessageType::Model_MemberUpdate_UserNameSuccessed);
    Listen<&NameAlert::OnRefused>(MessageType::Model_MemberUpdate_UserNameFailed);
}

void NameAlert::UpdateContents() {
    if (const auto shown = GetModel<NameAlertModel>()) m_callback = shown->callback;
    if (auto* field = FindPart<engine::InputField>("inputField")) field->SetText(PlayerName::GetDefault());
    SetText("description", GetText("setting.account.name.desc"));
    SetText("okButton", GetText("rpg.common.OK"));
    BindClick("okButton", [this] { OnClickOkButton(); });
}

void NameAlert::OnClickOkButton() {
    auto* field = FindPart<engine::InputField>("inputField");
    if (!field) return;
    if (!PlayerName::IsShortEnough(field->GetText())) {
        SetToDefaultAndSave();
        return TinyTipsPage::ShowTips(TIPS_ORDER, GetText("rpg.common.warning.username"));
    }
    std::string& name = AppState::CurrentUserContext()->model().userName;
    name = field->GetText();
    ProfileUpdates::MemberUpdate_UserName(name);
}

void NameAlert::OnSuccess(Message&) {
    if (const auto callback = m_callback) callback();
    SaveUserModelOnly(AppState::CurrentUserContext()->model());
    CloseAlert();
}

void NameAlert::OnRefused(Message& message) {
    const std::string error = message.Get<std::string>(Identifies::ERROR_MESSAGE);
    if (error.empty()) return;
    SetToDefaultAndSave();
    TinyTipsPage::ShowTips(TIPS_ORDER, error);
}

static const engine::RegisterComponent s_nameAlert = engine::ComponentFields<NameAlert>("NameAlert");

}  // namespace game
