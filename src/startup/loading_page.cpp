/*
 * Runs the whole start behind a progress bar, from the first sprites to the story page. Loading is
 * the main routine: it waits for the storage permission, calls StartupMainLogic, loads bundles and
 * pages, then waits for the login and the gear upload. Its longer steps go through Restart, which
 * wraps them in Watch so that an exception ends in an alert with a relaunch. The login's progress
 * comes back as messages, whose handlers set the fields that the routine polls. The walking figure
 * and the changing tips run beside it, and m_percentage ties the bar, the slow creeping and the
 * figure together.
 */
#include "startup/loading_page.h"

#include "analytics/analytics_manager.h"
#include "app/log_util.h"
#include "app/message_center.h"
#include "app/percentage_custom_format.h"
#include "app/static_random.h"
#include "app/texts.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "assets/hot_patch_manager.h"
#include "assets/silence_downdown_manager.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gear/gear_stats.h"
#include "heroes/page_paths.h"
#include "home/page_paths.h"
#include "levelmap/page_paths.h"
#include "native/native_permission_tools_wrapper.h"
#include "native/native_wrappers.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "startup/app_context.h"
#include "startup/page_paths.h"
#include "storage/config_access.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/back_key.h"
#include "ui/buttons/button_com.h"
#include "ui/early_pictures.h"
#include "ui/page_manager.h"
#include "ui/widgets/progress_bar.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Permission = NativePermissionToolsWrapper::PermissionDefines;
using Bundles = AssetBundleConfigMap;

constexpr float ROLE_STEP_SECONDS = 0.3f;
constexpr float CREEP_SECONDS = 0.2f;
constexpr float CREEP_STEP = 0.01f;
constexpr int TIP_COUNT = 15;
constexpr int FIRST_ASKING_SDK = 23;  // older phones ask for permissions when the app is installed

constexpr const char* PROGRESS = "content/progress";
constexpr const char* ROLE = "content/progress/role";
constexpr const char* LOG_BUTTON = "LogButton";
constexpr const char* TIPS_TITLE = "content/tips/title";
constexpr const char* TIPS_TEXT = "content/tips/desc";

void CacheSheets(const char* bundleName, const std::vector<std::string>& sheets) {
    const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName);
    // A bundle that can't be loaded is passed over without a word, and the start goes on without
    // its sheets.
    if (!bundle) return;
    for (const std::string& sheet : sheets) AppContext::CacheSpritesInSheet(*bundle, sheet + ".png");
}

// "story_{:02}" from 1 to 3: story_01, story_02, story_03
std::vector<std::string> Numbered(fmt::format_string<int&> name, int from, int to) {
    std::vector<std::string> names;
    // Both ends are included, so 101 to 110 gives ten names; when from is greater than to the list
    // is empty.
    for (int i = from; i <= to; ++i) names.push_back(fmt::format(name, i));
    return names;
}

void CacheStartupSheets() {
    CacheSheets(Bundles::AB_STARTUP,
                {"startup_sheets", "startup_sheets2", "currency_sheets", "home_map_sheets",
                 "home_map_2_sheets", "home_map_3_sheets", "level_map_sheets", "level_map_sheets2",
                 "level_map_sheets3", "bg_progress_tower", "bg_home_B_01", "bg_home_A_01"});
    CacheSheets(Bundles::AB_STARTUP, Numbered("stage_map_{}", 101, 110));
}

void CacheUISheets() {
    CacheSheets(Bundles::AB_UI, {"setting_sheets", "tutorial_sheets", "newbee_sheets", "hero_sheets",
                                 "hero_class_sheets", "hero_avatars_sheets", "hero_skills_sheets",
                                 "gears_sheets", "faq_sheets", "equipment_sheets", "country_sheets",
                                 "tutorial_01", "pet_avatar_sheets", "talent_sheets", "health_sheets"});
    CacheSheets(Bundles::AB_UI, Numbered("bg_story_{:02}", 1, 9));
    CacheSheets(Bundles::AB_UI, Numbered("story_{:02}", 1, 19));
    AppContext::CacheSpriteIn_AB_STORY();
    AppContext::CacheSpritesIn_NETWORK_AB_STORE();
}

void CacheBattleSheets() {
    CacheSheets(Bundles::AB_BATTLE,
                {"pvpresult_sheets", "battleresult_sheets", "gamelevel_sheets", "battleintro_sheets"});
    AppContext::CacheSpritesIn_RUNE_AB_UI();
    AppContext::CacheSpritesIn_NETWORK_AB_RUNE();
    AppContext::CacheSpritesIn_FruitMachine();
    AppContext::CacheSpritesIn_BOOK_AB_UI();
    AppContext::CacheSpritesIn_Adventure_AB_UI();
    AppContext::CacheSpritesIn_Pass_AB_UI();
}

// Read once and kept: the first page that asks doesn't wait for them.
void ReadLargeTables() {
    GetAllConfigs<PBStageConfig>();
    GetAllConfigs<PBStageGroupConfig>();
    GetAllConfigs<PBMapElementConfig>();
    GetAllConfigs<PBMonsterPackageConfig>();
    GetAllConfigs<PBHeroConfig>();
    GetAllConfigs<PBHeroStarLevelCoefficientConfig>();
    GetAllConfigs<PBHeroLevelConfig>();
    GetAllConfigs<PBTableAttributeParameterConfig>();
    GetAllConfigs<PBClassAttributeConfig>();
}

// While the player is signed in. Of the level map, too much lies out of sight.
void DecodePagesSeenSoon() {
    for (const char* path :
         {PagePaths::HomeMap, PagePaths::CommonUI, PagePaths::HomeUI, PagePaths::HeroDetail})
        if (const engine::Node* page = PageManager::GetPreloadPageNode(path)) DecodePicturesBeside(*page);
    DecodeBeside({SpriteCache::GetSprite("hero_avatar_1")});  // one of them is his own
}

// The server is told of the latest gear before the game goes on.
bool IsGearUploadFinished() {
    // Without a player there is nothing to wait for. Returning false then would keep CreepTo
    // waiting without end.
    return !AppContext::CurrentUserContext() || !player<GearStats>().IsUploading();
}

}  // namespace

std::string LoadingPage::GetPagePath() const { return PagePaths::Loading; }
// Gives the back key an action that does nothing while this page is loading.
static const BackKey s_backKey(PagePaths::Loading, [] {});

// ---------------------------------------------------------------------------------------------------- hooks

void LoadingPage::OnActivate() {
    BasePage::OnActivate();
    const auto listen = [](MessageType type, MessageEvent handler) {
        MessageCenter::AddListener(type, handler);
    };
    listen(MessageType::Model_Permission_BackKeyPressed,
           MessageEvent::To<&LoadingPage::OnPermissionBackKeyPressed>(this));
    listen(MessageType::Model_Permission_Denied, MessageEvent::To<&LoadingPage::OnPermissionDenied>(this));
    listen(MessageType::Model_CheckServer_Successed,
           MessageEvent::To<&LoadingPage::OnCheckServerSuccessed>(this));
    listen(MessageType::Model_LoginFlow_LoginSuccessed,
           MessageEvent::To<&LoadingPage::OnMemberLoginComplete>(this));
    listen(MessageType::Battle_Splash_Complete, MessageEvent::To<&LoadingPage::OnSplashBattleFinish>(this));
    if (auto* button = FindPart<ButtonCom>(LOG_BUTTON)) {
        // Cleared first, so that activating the page again doesn't attach the same handler twice.
        button->GetOnClick().RemoveAll();
        button->GetOnClick().Add(engine::Delegate<void()>::To<&AppContext::OnLogButtonClicked>());
        if (AppContext::IsIPhoneX()) button->GetNode().SetAnchoredPosition({0, -152});  // below the notch
    }
}

void LoadingPage::OnStart() {
    // Stays false until the end of Loading. Meanwhile AppEvents::OnComeBack neither starts a login
    // of its own nor triggers the newcomer rewards.
    AppContext::isCurrentUserActive = false;
    // The page's own sheet is cached before SetupBar asks for the sprites of the bar.
    CacheSheets(Bundles::AB_LOADING, {"loading_sheets"});
    SetupBar();
    StartLoading();
}

void LoadingPage::StartLoading() {
    Restart(m_progressRoutine, Loading());
    // The figure is started without a handle and without Watch: it ends by itself when the
    // progress reaches 1.
    Run(RoleLoading());
}

void LoadingPage::SetupBar() {
    // The bar may be set up only once, so one that is already initialized keeps its state.
    if (auto* bar = FindPart<TextProgressBar>(PROGRESS); bar && !bar->IsInited())
        bar->Init(460, 44, AppContext::GetButtonIconSprite(ViewItemType::LoadingBar_Bg),
                  AppContext::GetButtonIconSprite(ViewItemType::LoadingBar_Filler), engine::ImageMode::Sliced,
                  engine::ImageMode::Simple, -4, -4);
    if (engine::Node* role = FindPart(ROLE)) role->SetAsLastSibling();  // before the bar
}

void LoadingPage::OnDeactivate() {
    BasePage::OnDeactivate();
    RemoveListeners();
}

void LoadingPage::OnDestroyed() {
    RemoveListeners();
    BasePage::OnDestroyed();
}

void LoadingPage::RemoveListeners() {
    // Both OnDeactivate and OnDestroyed come here, so each step must bear being done twice. The
    // tips loop has no end of its own and is stopped here.
    m_randomTipsDescHandle.Stop();
    if (auto* button = root()->Find<ButtonCom>(LOG_BUTTON)) button->GetOnClick().RemoveAll();
    MessageCenter::RemoveListener(this);
}

// -------------------------------------------------------------------------------------------------- loading

engine::RoutineHandle LoadingPage::Restart(engine::RoutineHandle& handle, engine::Routine routine) {
    // An earlier run of the same step is stopped before the new one takes over its handle. The
    // handle is also returned, so a caller may wait for the step or let it run alongside.
    handle.Stop();
    return handle = Run(Watch(std::move(routine)));
}

engine::Routine LoadingPage::Watch(engine::Routine step) {
    try {
        co_await std::move(step);
    } catch (const std::exception& error) {
        engine::LogError(fmt::format("the start ended with an error: {}", error.what()));
        // An error in an inner step is caught by that step's own Watch and never reaches Loading,
        // which would go on as if the step had succeeded. So the main routine is stopped here by
        // hand before the alert opens.
        m_progressRoutine.Stop();
        AppContext::ShowLoginFailedAlert(GetText("alert.start.desc"), &AppContext::RelaunchApp);
    }
}

void LoadingPage::updateProgress(float value) {
    // Kept even when the bar isn't found, because CreepTo and RoleLoading go by this field and not
    // by the bar.
    m_percentage = value;
    if (auto* bar = FindPart<TextProgressBar>(PROGRESS))
        bar->UpdateContents(value, PercentageCustomFormat::ToPercentage(value));
}

// A frame between two steps keeps the figure walking.
engine::Wait LoadingPage::ShowProgress(float value) {
    updateProgress(value);
    return engine::NextFrame();
}

engine::Routine LoadingPage::Loading() {
    AppContext::runningMode = AppRunningMode::NormalMode;
    LogUtil::LogInfo(LogUtil::ALL, "start loading ...");
    SetTipsTitle("");
    SetTipsText("...");
    co_await engine::NextFrame();  // the page is seen before the work begins
    CacheStartupSheets();
    // All pages are made of these, or show them above.
    DecodeBeside({SpriteCache::GetSprite("pattern_cream"), SpriteCache::GetSprite("currency_icon_1")});
    co_await ShowProgress(0.02f);

    updateProgress(0.05f);
    // Nothing after this runs before the permission is there, and that includes opening the stored
    // data in StartupMainLogic.
    co_await Restart(m_checkAndroidPermissionHandle, CheckAndroidPermissionsRoutine());
    co_await ShowProgress(0.08f);

    const int reachability = int(engine::Device::Current().facts.reachability);
    AnalyticsManager::LogEvent("FTUE_hot_assets_download_start",
                               {{"hasInternet", std::to_string(reachability)}});
    SetTipsTitle(GetText("loading.top.check"));
    SetTipsText("...");
    // On failure the routine just ends and the bar stays where it is. The alert that Init opened
    // offers the relaunch.
    if (!AppContext::StartupMainLogic()) co_return;
    HotPatchManager::StartHotPatchManager_SilentMode();
    // Not awaited: the tips change while the steps below go on.
    Restart(m_randomTipsDescHandle, ShowRandomTipsDesc());
    co_await ShowProgress(0.1f);
    co_await ShowProgress(0.11f);
    AppContext::StartTestInternetReachability();
    co_await ShowProgress(0.12f);

    // Called ahead of the assets, so that the answer may arrive while they load and less waiting
    // is left for HandleMemberLogin.
    AppContext::CheckServerGDPR();
    co_await Restart(m_loadAssetsHandle, LoadAssets());
    updateProgress(0.86f);
    co_await Restart(m_memberLoginHandle, HandleMemberLogin());
    // The login may have finished already, in which case this returns at once. Otherwise it waits
    // without a time limit until OnMemberLoginComplete sets the flag.
    co_await CreepTo(0.95f, [this] { return m_isMemberLoginComplete; });

    // Has to come before the wait below, which asks whether an upload is still running.
    if (AppContext::CurrentUserContext()) player<GearStats>().ResumeUpload();
    co_await CreepTo(0.98f, &IsGearUploadFinished);

    AnalyticsManager::LogEvent("FTUE_loading_finished");
    // From here on, coming back to the app may start a login check. It is set before the story
    // page opens, so the game never shows with an inactive player.
    AppContext::isCurrentUserActive = true;
    co_await ShowProgress(1);  // the full bar is seen
    LoginManager::CheckThenOpenStoryPage();
}

// Shows that something still goes on, and never more than `limit`.
engine::Routine LoadingPage::CreepTo(float limit, std::function<bool()> isDone) {
    while (!isDone()) {
        // From 0.88 with a limit of 0.95 the bar takes seven steps of 0.01 and then stands still,
        // while the waiting goes on. The minimum keeps the last step from overshooting.
        if (m_percentage < limit) updateProgress(std::min(m_percentage + CREEP_STEP, limit));
        co_await engine::Seconds(CREEP_SECONDS);
    }
}

engine::Routine LoadingPage::LoadAssets() {
    const auto load = [](const char* bundleName) {
        AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName);
    };
    SetTipsTitle(GetText("loading.top.load"));
    // Each bundle is loaded in one step and its sheets are cached in the next, with a frame
    // between them, so that the bar moves and no single frame carries both.
    load(Bundles::AB_UI);
    co_await ShowProgress(0.16f);
    CacheUISheets();
    co_await ShowProgress(0.17f);
    load(Bundles::AB_BATTLE);
    co_await ShowProgress(0.19f);
    CacheBattleSheets();
    constexpr std::pair<const char*, float> PAGES[] = {{PagePaths::HomeMap, 0.24f},
                                                       {PagePaths::CommonUI, 0},
                                                       {PagePaths::HomeUI, 0.32f},
                                                       {PagePaths::LevelMap, 0.4f},
                                                       {PagePaths::LevelMapUI, 0.48f}};
    for (const auto& [page, progress] : PAGES) {
        PageManager::SyncPreloadPage(page);
        // A progress of 0 means that the page gets neither a step of the bar nor a frame of its
        // own: CommonUI and HomeUI are loaded in the same frame, and the bar then goes from 0.24
        // to 0.32.
        if (progress == 0) continue;
        updateProgress(progress);
        co_await engine::NextFrame();
    }
    // The configs bundle has to be there before ReadLargeTables asks for the tables.
    load(Bundles::AB_CONFIGS);
    co_await ShowProgress(0.64f);
    ReadLargeTables();
    // Preloaded before DecodePagesSeenSoon, which looks up this page's node and would otherwise
    // skip it.
    PageManager::SyncPreloadPage(PagePaths::HeroDetail);
    DecodePagesSeenSoon();
    co_await ShowProgress(0.72f);
    load(Bundles::AB_EQUIP);
    co_await ShowProgress(0.8f);
    load(Bundles::AB_STORE);
    co_await ShowProgress(0.85f);
}

engine::Routine LoadingPage::HandleMemberLogin() {
    // Looks once a frame until the server's data has arrived, as the login can't begin without it.
    while (!AppContext::serverData) {
        updateProgress(0.87f);
        co_await engine::NextFrame();
    }
    updateProgress(0.88f);
    LoginManager::OnGetServerSuccessed();
}

// Goes on to ask for the server once the check has succeeded; HandleMemberLogin waits until
// serverData is set.
void LoadingPage::OnCheckServerSuccessed(Message&) { AppContext::GetServer(); }

// The exchange hands back the old value: false at the first login, which starts the download, and
// true at later ones, which don't. Setting the flag also ends the first CreepTo in Loading.
void LoadingPage::OnMemberLoginComplete(Message&) {
    // A later login only confirms this one: what was downloaded is there.
    if (!std::exchange(m_isMemberLoginComplete, true)) SilenceDowndownManager::StartDownload();
}

void LoadingPage::OnSplashBattleFinish(Message&) { LoginManager::CheckThenOpenBattleStoryPage(); }

// ---------------------------------------------------------------------------------------------- permissions

engine::Routine LoadingPage::CheckAndroidPermissionsRoutine() {
    // Polling notices the permission however it was given, also when the player grants it in the
    // phone's settings after first refusing.
    constexpr double POLL_SECONDS = 0.3;
    const auto isGranted = [] {
        return NativePermissionToolsWrapper::HasGrantPermission(Permission::WRITE_EXTERNAL_STORAGE);
    };
    // Level 22 and other platforms leave here at once, while level 23 goes on to the question.
    if (engine::Device::Current().facts.platform != "Android" ||
        NativeHelperWrapper::GetAndroidSDKLevel() < FIRST_ASKING_SDK)
        co_return;
    if (isGranted()) co_return;
    NativePermissionToolsWrapper::Instance()->InitThings();
    CheckAndroidMarsalPermission();
    while (!isGranted()) co_await engine::Seconds(POLL_SECONDS);
    // The alert about the refusal can still be open when the permission arrives, and it has no
    // close button, so it is closed here.
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::NEED_PERMISSION_MESSAGE_BOX))
        BaseAlert::CloseAlert(AlertTagIdentifies::NEED_PERMISSION_MESSAGE_BOX);
    co_await engine::NextFrame();
}

void LoadingPage::CheckAndroidMarsalPermission() {
    AppContext::ShowWriteStoragePermissionDialog(GetText("permission.writeStorage.title"),
                                                 GetText("permission.writeStorage.desc"));
}

void LoadingPage::OnPermissionBackKeyPressed(Message&) { engine::Device::Current().Quit(); }

void LoadingPage::OnPermissionDenied(Message&) {
    LogUtil::LogInfo(LogUtil::Setting, "user denied permission ");
    ShowPermissionFailedAlert();
}

void LoadingPage::ShowPermissionFailedAlert() {
    MessageBox_OneButtonModel box;
    box.desc = GetText("permission.writeStorage.needByGame.desc");
    box.buttonText = GetText("permission.writeStorage.needByGame.yes");
    box.clickedAction = &AppContext::OnSendSettingPermissionPage;
    // The game can't go on without the permission, so the player gets no way past this box.
    // CheckAndroidPermissionsRoutine closes it when the permission is given.
    box.isHideCloseButton = true;
    box.isFilterTutorial = true;
    MessageBox_OneButton::OpenAlert(GetText("permission.writeStorage.needByGame.title"),
                                    AlertTagIdentifies::NEED_PERMISSION_MESSAGE_BOX, std::move(box));
}

// --------------------------------------------------------------------------------------------- what is seen

void LoadingPage::SetTipsTitle(const std::string& title) { SetText(TIPS_TITLE, title); }
void LoadingPage::SetTipsText(const std::string& text) { SetText(TIPS_TEXT, text); }

engine::Routine LoadingPage::ShowRandomTipsDesc() {
    while (true) {
        // The upper bound is exclusive, hence the 1 added to it: the keys run from
        // loading.bottom.load.01 to loading.bottom.load.15. The same tip may come twice in a row.
        const std::string key =
            fmt::format("loading.bottom.load.{:02}", StaticRandom::Next(1, TIP_COUNT + 1));
        SetTipsText(GetText(key));
        co_await engine::Seconds(1);
    }
}

engine::Routine LoadingPage::RoleLoading() {
    auto* role = FindPart<engine::Image>(ROLE);
    const auto* bar = FindPart<TextProgressBar>(PROGRESS);
    // Without the figure or the bar there is nothing to move, and loading goes on without the
    // walk.
    if (!role || !bar) co_return;
    const engine::SpriteRef steps[] = {AppContext::GetButtonIconSprite(ViewItemType::LoadingBar_Role_1),
                                       AppContext::GetButtonIconSprite(ViewItemType::LoadingBar_Role_2)};
    const auto walk = [role, bar] {
        engine::Node& node = role->GetNode();
        // Only the horizontal position follows the head of the filling; the height stays as the
        // page laid it out.
        node.SetWorldPosition({bar->fillerHeadPositionX(), node.GetWorldPosition().y});
    };
    const double start = engine::Engine::Current().GetTime();
    while (m_percentage < 1) {
        // The two pictures change every 0.3 seconds: at 0.4 seconds the quotient is cut to 1 and
        // the second shows, at 0.7 it is cut to 2 and the first is back. Going by time keeps the
        // pace the same at any frame rate.
        role->SetSprite(steps[int((engine::Engine::Current().GetTime() - start) / ROLE_STEP_SECONDS) % 2]);
        walk();
        co_await engine::NextFrame();
    }
    // The bar is full a frame after it was told to be: the last step.
    co_await engine::NextFrame();
    co_await engine::NextFrame();
    walk();
}

static const engine::RegisterComponent s_loadingPage = engine::ComponentFields<LoadingPage>("LoadingPage");

}  // namespace game
