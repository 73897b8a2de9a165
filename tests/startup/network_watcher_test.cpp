#include "startup/network_watcher.h"

#include "tests/ui/page_fixture.h"
#include "ui/alerts/login_flow_alert.h"

namespace game {
namespace {

using engine::Reachability;

class NetworkWatcherTest : public PagesTest {};

TEST_F(NetworkWatcherTest, TellsOfEachLossOnce) {
    device.facts.reachability = Reachability::LocalNetwork;
    NetworkWatcher::StartTestInternetReachability();
    struct Step {
        const char* name;
        Reachability now;
        bool isTold;
    };
    for (const Step& step : {
             Step{"from Wi-Fi to the carrier's network", Reachability::MobileData, false},
             Step{"lost", Reachability::None, true},
             Step{"still lost", Reachability::None, false},
             Step{"back", Reachability::LocalNetwork, false},
             Step{"lost again", Reachability::None, true},
         }) {
        device.facts.reachability = step.now;
        RunSeconds(1.5);
        EXPECT_EQ(LoginFlowAlert::IsAlertOpen(), step.isTold) << step.name;
        LoginFlowAlert::CloseAll();
    }
}

}  // namespace
}  // namespace game
