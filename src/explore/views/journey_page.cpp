#include "explore/views/journey_page.h"

#include "player/currency_type.h"
#include "ui/currencies/currency_bar.h"
#include "ui/tabs/tab_bar.h"

namespace game {

void JourneyPage::OnStart() {
    if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
        bar->Show({CurrencyType::GEM, CurrencyType::ADVENTURE, CurrencyType::ACTION_POINT});
    if (auto* tabs = FindPart<TabBar>("content/tabview/TabBarViewController/TabBar")) tabs->Choose(0);
}

}  // namespace game
