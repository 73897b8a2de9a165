/*
 * Brings the app up and can send it back to its first scene while the process lives on.
 * StartupMainLogic installs the callbacks through which downloads, saving and dialogs reach the
 * player, then Init creates the lasting root object, hooks up the failed login and loads the app
 * model. RelaunchApp clears pages, routines and session state, drops the player and loads the
 * first scene. The startup steps therefore run again in the same process, and each has to bear
 * being repeated.
 */
#include "startup/app_life.h"

#include "ads/ad_controller.h"
#include "app/audio_manager.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/hot_patch_manager.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "native/sdks.h"
#include "net/api_manager.h"
#include "player/user_context.h"
#include "player/user_storage.h"
#include "startup/app_context.h"
#include "startup/app_context_message_receiver.h"
#include "startup/scenes.h"
#include "startup/server_surroundings.h"
#include "steps/sources/pedometer_manager_wrapper.h"
#include "storage/database.h"
#include "storage/save_scope.h"
#include "storage/save_trouble.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/page_manager.h"
#include "ui/tips/app_context_touch_handler.h"
#include "ui/ui_dialogs.h"

namespace game {
namespace {

constexpr const char* ROOT = "AppContext";
// The touch layer stays on top only while the pages keep their sorting orders below this number.
constexpr int ABOVE_ALL_PAGES = 10000;

// What the downloads have to tell the player.
void JoinDownloads() {
    HotPatchManager::OpenRetryAlert = [](const std::string& text) {
        const auto startAnew = [] {
            PageManager::CloseTopestPage();
            AppContext::RelaunchApp();
        };
        AppContext::ShowLoginFailedAlert(text, startAnew, "alert.connectionerror.title");
    };
    StoryPictures::OpenSilencePopup = [](std::function<void()> onReload) {
        const auto close = [] { BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX); };
        MessageBox_TwoButtonModel box;
        box.desc = GetText("silence.warning.desc");
        box.leftText = GetText("silence.warning.cancel");
        box.rightText = GetText("silence.warning.reload");
        box.leftAction = close;
        // Both are captured by value, because the button is pressed long after this function has
        // returned.
        box.rightAction = [close, onReload] {
            onReload();
            AppContext::RelaunchApp();
            close();
        };
        box.isOverlay = true;
        MessageBox_TwoButton::OpenAlert(GetText("oops"), std::move(box));
    };
}

UiDialogs& GetDialogs() {
    // Built at the first call and kept until the process ends, so the pointer given to Dialogs
    // stays valid across relaunches.
    static UiDialogs s_dialogs;
    return s_dialogs;
}

// A player's damaged file is mended without a word: all that it held is still in memory.
bool IsMended(const std::string& file, const engine::Error& trouble) {
    // The file is named after the player's id, which is how another player's file or the app's own
    // is told apart. Only the signed-in player's model is in memory to write from; in any other
    // case, or when mending fails, the alert is shown.
    const UserContext* player = AppContext::CurrentUserContext();
    return player && player->UserId() == file && Database::IsDamage(trouble) && MendDB(player->model());
}

// In the next frame: a save may end in the midst of anything.
void TellSaveTrouble(const std::string& file, const engine::Error& trouble) {
    // The lambda holds copies, since the caller's references may be gone by the next frame.
    engine::Engine::Current().GetRoutines().Start([file, trouble]() -> engine::Routine {
        co_await engine::NextFrame();
        if (IsMended(file, trouble)) co_return;
        MessageBox_OneButtonModel box;
        box.desc = SaveTrouble::GetSavingText(trouble);
        box.buttonText = GetText("rpg.common.OK");
        box.clickedAction = [] { BaseAlert::CloseAlert(AlertTagIdentifies::SAVE_TROUBLE); };
        MessageBox_OneButton::OpenAlert(GetText("oops"), AlertTagIdentifies::SAVE_TROUBLE, std::move(box));
    });
}

}  // namespace

engine::Node* AppLife::rootObject() { return engine::Engine::Current().GetScene().Find(ROOT); }

AppContextMessageReceiver* AppLife::receiver() {
    // Null until CreateRootObject has run, so callers have to check.
    const engine::Node* root = rootObject();
    return root ? root->Get<AppContextMessageReceiver>() : nullptr;
}

void AppLife::CreateRootObject() {
    // The root outlives the scenes, so after a relaunch it is still there; without this test a
    // second receiver would be added.
    if (rootObject()) return;
    engine::Node* root = engine::Node::Create(ROOT);
    root->KeepAcrossScenes();
    root->Add<AppContextMessageReceiver>();
    engine::Node* touches = root->CreateChild("TouchHandler");
    touches->Add<engine::Canvas>()->SetSortingOrder(ABOVE_ALL_PAGES);
    touches->Add<engine::CanvasScaler>();
    touches->Add<engine::Raycaster>();
    touches->Add<AppContextTouchHandler>();
}

bool AppLife::StartupMainLogic() {
    // The callbacks are installed before Init, which reads stored data and may already have
    // something to tell.
    APIManager::SetSurroundings(&ServerSurroundings::Instance());
    JoinDownloads();
    SaveTrouble::SetTeller(&TellSaveTrouble);
    Dialogs::SetCurrent(&GetDialogs());
    FullSaveScope::SetSaveAll([](const std::string& userId) {
        const UserContext* player = AppContext::CurrentUserContext();
        // A request for anybody but the current player is passed over, because only the current
        // player's model is at hand.
        if (player && player->UserId() == userId) (void)SaveDB(player->model());
    });
    // A failed Init doesn't cut this short: sound, pedometer and ads are set up all the same, and
    // only the returned value tells the loading page to stop.
    const bool isReady = Init();
    AudioManager::Init();
    PedometerManagerWrapper::Instance()->InitThings();
    (void)AdController::Instance().HasAd();  // begins to load a video
    return isReady;
}

bool AppLife::Init() {
    CreateRootObject();
    Sdks::secondAnalytics->CheckDependencies(
        [](bool isAvailable) { AppContext::IsAnalyticsServiceAvailable = isAvailable; });
    // A relaunch never registers it twice.
    const auto failed = MessageEvent::To<&AppContext::OnMemberLoginFailed>();
    MessageCenter::RemoveListener(MessageType::Model_LoginFlow_LoginFailed, failed);
    MessageCenter::AddListener(MessageType::Model_LoginFlow_LoginFailed, failed);
    // A failure is logged and shown with a relaunch as the way out, yet the steps below still run;
    // the result is returned at the end.
    const engine::Result<void> loaded = AppContext::LoadAppModel();
    if (!loaded) {
        engine::LogError(loaded.GetError().message);
        AppContext::ShowLoginFailedAlert(SaveTrouble::GetOpeningText(loaded.GetError()),
                                         &AppContext::RelaunchApp);
    }
    AppContext::RegisterLogException();
    // After a relaunch the library is already initialized and this is skipped. ActivateApp waits
    // for the callback here; on later returns to the app AppEvents::OnComeBack calls it.
    if (!Sdks::social->IsInitialized()) Sdks::social->Init([] { Sdks::social->ActivateApp(); });
    return loaded.IsOk();
}

void AppLife::RelaunchApp() {
    engine::LogInfo("RelaunchApp");
    // The player's context is taken away only after the pages are closed, so code that runs while
    // they close can still reach it. The new scene is loaded last, when nothing of the old session
    // is left to meet it.
    ClearDataWhenReLanching();
    AppContext::SetCurrentUserContext(nullptr);
    engine::Engine::Current().GetScene().Load(Scenes::INIT);
}

void AppLife::ClearDataWhenReLanching() {
    engine::StaticState::ForgetSession();
    // Routines stop before the pages close, so that none goes on working with a page that is gone.
    engine::Engine::Current().GetRoutines().StopAll();
    PageManager::CloseAllPage();
}

}  // namespace game
