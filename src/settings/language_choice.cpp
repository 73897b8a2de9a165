#include "settings/language_choice.h"

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/localization_service.h"

namespace game {

void LanguageChoice::ChangeLanguageTo(LanguageInfo language) {
    LocalizationService::Instance().SetLanguage(language);
    if (AppModel* appModel = AppModels::appModel()) appModel->SetCurrentLanguageInfo(language);
}

}  // namespace game
