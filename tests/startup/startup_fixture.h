#pragma once
#include "app/settings.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/ui/text.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "server_clock.h"
#include "startup/app_life.h"
#include "startup/loading_page.h"
#include "startup/page_paths.h"
#include "startup/scenes.h"
#include "tests/own_folder.h"
#include "tests/run_until.h"
#include "tests/ui/page_fixture.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"

namespace game {

// The whole app from its first scene on, with a game server on this machine and an empty data folder.
class StartupTest : public PackedSpritesTest {
  protected:
    StartupTest() {
        device.facts.dataFolder = folder / "data";
        device.facts.cacheFolder = folder / "cache";
        device.facts.deviceId = "phone-1";
        engine.SetAssets(&assets);
        Settings::Set("server.address", host.GetAddress());
        Settings::Set("server.log", host.GetAddress());
        Settings::Set("tutorial.skip", "on");  // nobody leads the player
        logWriter = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
        Scenes::Register(engine.GetScene());
        Start();
    }
    ~StartupTest() override {
        AppLife::ClearDataWhenReLanching();
        engine::StaticState::ForgetAll();
        engine::SetLogWriter(logWriter);
    }

    void Start() { engine.GetScene().Load(Scenes::INIT); }
    static LoadingPage* GetPage() {
        return dynamic_cast<LoadingPage*>(PageManager::GetPage(PagePaths::Loading));
    }

    // Runs frames until something is so, and notes what the bar shows on the way.
    template <class Condition>
    void RunUntil(Condition isMet) {
        const auto look = [&] {
            const LoadingPage* page = GetPage();
            if (page && (shown.empty() || shown.back() != page->percentage()))
                shown.push_back(page->percentage());
            return isMet();
        };
        game::RunUntil(look, 0.02);
    }
    void RunFrames() {
        for (int i = 0; i < 3; ++i) engine.Frame(0.02);
        shown.clear();
    }
    void RunToTheEnd() {
        RunUntil([] { return GetPage() && GetPage()->percentage() == 1; });
    }
    void Agree() {
        RunUntil([] { return BaseAlert::IsAlertOpen("MESSAGE_BOX"); });
        const auto* agree =
            GetAlert("MESSAGE_BOX")
                ->root()
                ->Find<CommonButton>("frame/content/MessageBox_GDPR(Clone)/content/bar/rightButton");
        ASSERT_TRUE(agree);
        engine::PointerInput::Click(agree->priceButton()->GetNode());
    }
    size_t CountLiveComponents() {
        std::vector<engine::Component*> found;
        for (const auto& root : engine.GetScene().GetRoots()) root->CollectBelow(found, true);
        return found.size();
    }
    // What the alert above the start says.
    static std::string ReadAlert() {
        BasePage* alert = GetAlert("LoginFlowAlertCom");
        const auto* text =
            alert ? alert->root()->Find<engine::Text>("frame/content/LoginFlowAlertCom(Clone)/Content/desc")
                  : nullptr;
        return text ? text->GetText() : "(none)";
    }
    static void PressAlertButton() {
        engine::PointerInput::Click(*GetAlert("LoginFlowAlertCom")
                                         ->root()
                                         ->Find("frame/content/LoginFlowAlertCom(Clone)/Content/bar/Button"));
    }

    const OwnFolder own;
    const std::filesystem::path folder = own.path;
    server::GameServer gameServer{folder / "members.bin", std::filesystem::path(CONTENT_FOLDER) / "Downloads",
                                  std::filesystem::path(CONTENT_FOLDER) / "Server", LiveByClockOf(device)};
    server::HttpHost host{gameServer};
    PackedAssets assets;
    engine::LogWriter logWriter;
    std::vector<float> shown;
};

}  // namespace game
