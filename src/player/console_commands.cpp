#include "app/app_state.h"
#include "console/shell_parser.h"
#include "player/currency_type.h"
#include "player/user_level_controller.h"
#include "player/wallet.h"
#include "steps/step_days.h"

namespace game {

static const ConsoleCommand s_money("money", {.texts = {"a"}, .wholeNumbers = {"id"}, .fractions = {"c"}},
                                    [](const ConsoleArguments& arguments) {
                                        if (!AppState::CurrentUserContext()) return;
                                        const int32_t currency = arguments.wholeNumbers.at("id");
                                        const CustomDouble amount = arguments.fractions.at("c");
                                        if (currency == CurrencyType::STEP)
                                            player<StepDays>().CollectStep(amount);
                                        if (arguments.texts.at("a") == "earn")
                                            player<Wallet>().EarnCurrency(currency, amount, true);
                                        if (arguments.texts.at("a") == "spent")
                                            player<Wallet>().SpendCurrency(currency, amount, true);
                                    });

static const ConsoleCommand s_exp("exp", {.wholeNumbers = {"c"}}, [](const ConsoleArguments& arguments) {
    if (AppState::CurrentUserContext())
        player<UserLevelController>().AddActiveExp(arguments.wholeNumbers.at("c"), true);
});

}  // namespace game
