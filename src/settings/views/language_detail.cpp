#include <array>

#include "account/player_name.h"
#include "account/profile_updates.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "app/language_info.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "settings/language_choice.h"
#include "settings/language_model.h"
#include "settings/views/setting_alerts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

// Those that the player can choose. A phone may speak others of LanguageInfo::All.
constexpr std::array OFFERED{LanguageInfo::English, LanguageInfo::Chinese_Hans, LanguageInfo::Chinese_Hant,
                             LanguageInfo::Japanese, LanguageInfo::Korean};

// Whoever hasn't chosen a name is a wanderer in his new language, too.
void TakeDefaultName(UserModel& model) {
    model.userName = PlayerName::GetDefault();
    SaveUserModelOnly(model);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_NameChanged));
    ProfileUpdates::MemberUpdate_UserName(model.userName);
}

}  // namespace

// One language, in its own letters.
class LanguageItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(LanguageInfo language, bool isSelect, std::function<void()> clickedEvent) {
        if (auto* icon = GetNode().Find<engine::Image>("selectImage"))
            icon->SetSprite(SpriteCache::GetSprite(isSelect ? "selected_language" : "unselected_language"));
        SetText("Text", GetText(fmt::format("language.{}", language.Abbreviation)));
        if (auto* button = GetNode().Get<ButtonCom>()) {
            Bind(button->GetOnClick(), std::move(clickedEvent));
        }
    }
};

// In which language the game speaks with this player, on whatever phone he plays.
class LanguageDetail : public BaseAlertComponent {
  public:
    void UpdateContents() override { Run(m_list.Show(GetNode(), int(OFFERED.size()))); }

  private:
    // What is open follows at once; the server's answer changes nothing here.
    void Choose(LanguageInfo language) {
        UserModel& model = AppState::CurrentUserContext()->model();
        const bool hasChosenName = model.userName != PlayerName::GetDefault();
        model.CurrentLanguage = std::make_shared<LanguageModel>(language);
        LanguageChoice::ChangeLanguageTo(language);
        if (!hasChosenName) TakeDefaultName(model);
        AppModels::SaveAppModel();
        STORED_SETTINGS.save(model);
        BaseAlert::CloseAlert(AlertTagIdentifies::LANGUAGE_DETAIL);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Select_Language, this));
        ProfileUpdates::MemberUpdate_UserLanguage(std::string(language.Abbreviation));
    }

    RowList m_list{{.cell = "LanguageItemCellView", .height = 128, .space = 28},
                   RowList::FillWith<LanguageItemCellView>([this](auto& cell, int row) {
                       const LanguageInfo language = OFFERED[size_t(row)];
                       cell.UpdateContent(language, AppModels::appModel()->currentLanguageInfo() == language,
                                          [this, language] { Choose(language); });
                   })};
};

void OpenLanguageDetail() {
    AlertPageModel alert{.title = GetText("setting.setting.language"), .range = {0, 40, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "LanguageDetail";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::LANGUAGE_DETAIL);
}

static const engine::RegisterComponent s_languageItemCellView =
    engine::ComponentFields<LanguageItemCellView, CollectionReusableView>("LanguageItemCellView");
static const engine::RegisterComponent s_languageDetail =
    engine::ComponentFields<LanguageDetail>("LanguageDetail");

}  // namespace game
