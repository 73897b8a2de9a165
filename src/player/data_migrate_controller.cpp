#include "player/data_migrate_controller.h"

#include "app/app_model.h"
#include "app/app_models.h"
#include "player/currency_type.h"
#include "player/user_model.h"

namespace game {
namespace {

constexpr int32_t OLD_STAMINA_LIMIT = 60;

// Before the limit could grow, everybody had the same one.
void MigrateStaminaLimit(UserModel& model) {
    const CurrencyQuantity* stamina = model.currencyProperty.Find(CurrencyType::STAMINA);
    if (model.staminaLimit == 0 && stamina && stamina->Earned >= 1) model.staminaLimit = OLD_STAMINA_LIMIT;
}

// Experience was a number of its own before it became a currency.
void MigrateExperience(UserModel& model) {
    if (model.activeExp < 1 || model.GetUserExp() > 0) return;
    model.currencyProperty[CurrencyType::EXP].Earned = model.activeExp;
    model.activeExp = -1;
}

void MigrateCurrencyPowerGem(UserModel& model) {
    const CurrencyQuantity* held = model.currencyProperty.Find(CurrencyType::PowerGem);
    if (!held || !(held->Possessed() > 0)) return;
    CurrencyQuantity& retired = model.currencyProperty[CurrencyType::PowerGem];
    CurrencyQuantity& gems = model.currencyProperty[CurrencyType::BlessingGem];
    gems.Earned += retired.Earned;
    gems.Spent += retired.Spent;
    retired.Earned = retired.Spent = 0;
}

}  // namespace

void DataMigrateController::MigrateData(UserModel& model) {
    MigrateStaminaLimit(model);
    MigrateExperience(model);
    MigrateCurrencyPowerGem(model);
    if (const AppModel* appModel = AppModels::appModel()) model.dataVersion = appModel->row.dataAppVersion;
}

}  // namespace game
