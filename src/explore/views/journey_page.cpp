#include "explore/views/journey_page.h"

#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "ui/buttons/button_com.h"
#include "ui/currencies/currency_bar.h"
#include "ui/tabs/tab_bar.h"

namespace game {

void JourneyPage::OnStart() {
    using Mark = CurrencyBarViewModel::ButtonType;
    if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
        bar->Init(player<FeatureGates>().GenerateCurrencyBarModelByFunction(
            {.normalTypes = {CurrencyType::GEM, CurrencyType::ADVENTURE, CurrencyType::ACTION_POINT},
             .normalButtonTypes = {Mark::Add, Mark::Get, Mark::Add}}));
    auto* tabs = FindPart<TabBar>("content/tabview/TabBarViewController/TabBar");
    if (tabs && !tabs->tabBarItems().empty())
        tabs->tabBarItems()[0]->actionButton()->OnPointerClickWithoutSounds();
}

}  // namespace game
