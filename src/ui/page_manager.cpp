#include "ui/page_manager.h"

#include <map>

#include "app/identifies.h"
#include "app/log_util.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "assets/packed_assets.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "tutorial/page_paths.h"
#include "ui/base_page.h"
#include "ui/foremost_pop_up.h"
#include "ui/page_paths.h"
#include "ui/render_layers.h"

namespace game {

using engine::Camera;
using engine::Node;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr const char* NAME_ROOT = "PageManager";
constexpr const char* NAME_UI_ROOT = "UIRoot";
constexpr const char* NAME_UI_CAMERA = "UICamera";
constexpr const char* NAME_UI_POOL_ROOT = "UIPoolRoot";

constexpr float UI_CAMERA_SIZE = 6.67f;
constexpr int UI_CAMERA_ORDER = 10;
constexpr int BACKGROUND_CAMERA_ORDER = -100;
constexpr int FIRST_SORTING_ORDER = 10;
constexpr int SORTING_STEP = 4;  // room for what a page draws above itself
constexpr Vec2 OUT_OF_SIGHT{-100, -100};

struct State {
    Ref<Node> root, uiRoot, poolRoot;
    Ref<Camera> uiCamera;
    std::map<std::string, Ref<Node>> preloadPool;  // by asset path
    std::map<std::string, Ref<BasePage>> cachedPages;
    std::vector<PageMeta> openedPages;  // the newest last
    int lastMaxSortingOrder = FIRST_SORTING_ORDER;
};
State& GetState() {
    static State s_pageManagerState;
    return s_pageManagerState;
}

const engine::StaticState s_pageManagerState(engine::StaticState::OfProcess, [] { GetState() = {}; });

// "…/ab_ui/Heros/HeroPage.prefab" -> "HeroPage"
std::string GetPageName(const std::string& assetPath) {
    const std::string fileName = assetPath.substr(assetPath.rfind('/') + 1);
    return fileName.substr(0, fileName.rfind('.'));
}

// Without the pages whose node was destroyed and not closed: nobody could ever close them.
std::vector<PageMeta>& GetOpened() {
    std::vector<PageMeta>& opened = GetState().openedPages;
    std::erase_if(opened, [](const PageMeta& page) { return !PageManager::GetPage(page.pageSpecialPath); });
    return opened;
}

std::vector<PageMeta>::iterator FindOpened(const std::string& key) {
    std::vector<PageMeta>& opened = GetOpened();
    return std::find_if(opened.begin(), opened.end(),
                        [&](const PageMeta& page) { return page.pageSpecialPath == key; });
}

void CreateUICamera() {
    State& state = GetState();
    state.uiCamera = state.root->CreateChild(NAME_UI_CAMERA)->Add<Camera>();
    state.uiCamera->SetSize(UI_CAMERA_SIZE);
    state.uiCamera->SetClear(engine::CameraClear::Depth);
    state.uiCamera->SetLayers(MaskOf(RenderLayer::UI) | MaskOf(RenderLayer::HomeShopUI) |
                              MaskOf(RenderLayer::LevelMapUI));
    state.uiCamera->SetOrder(UI_CAMERA_ORDER);
    if (!Settings::IsOn("app.development")) return;
    auto* background = state.root->CreateChild("SolidCamera")->Add<Camera>();
    background->SetClear(engine::CameraClear::Color, {0, 0, 0, 255});
    background->SetLayers(0);
    background->SetOrder(BACKGROUND_CAMERA_ORDER);
}

Node* CreatePageNode(const std::string& assetPath, Node* parent) {
    const auto page = PageManager::GetTemplateOfPage(assetPath);
    Node* node = page ? page->Instantiate(parent) : nullptr;
    if (node) node->SetName(GetPageName(assetPath));
    return node;
}

// The instance that was made in advance, or a new one.
BasePage* CreatePage(const std::string& assetPath) {
    State& state = GetState();
    Node* node = PageManager::GetPreloadPageNode(assetPath);
    state.preloadPool.erase(assetPath);
    if (!node) node = CreatePageNode(assetPath, state.uiRoot.Get());
    BasePage* page = node ? node->Get<BasePage>() : nullptr;
    if (!page) {
        engine::LogError(fmt::format("{} is no page", assetPath));
        if (node) node->Destroy();
    }
    return page;
}

void MakePageAppear(BasePage& page) {
    Node& node = page.GetNode();
    node.SetActive(true);
    node.SetAsLastSibling();
    engine::Canvas* canvas = page.HandleCanvas();
    if (!canvas) return node.SetWorldPosition({0, 0});
    canvas->SetEnabled(true);
    if (Camera* camera = PageManager::uiCamera()) camera->ShowLayer(node.GetLayer());
    if (page.raycaster()) page.raycaster()->SetEnabled(true);
}

// Whether a page that is to be seen needs this layer of the UI camera.
bool IsLayerInUse(int layer) {
    return std::any_of(
        GetState().openedPages.begin(), GetState().openedPages.end(), [&](const PageMeta& meta) {
            const BasePage* page = meta.isSoftClosed ? nullptr : PageManager::GetPage(meta.pageSpecialPath);
            return page && page->GetNode().GetLayer() == layer;
        });
}

void MakePageDisappear(BasePage& page) {
    Node& node = page.GetNode();
    engine::Canvas* canvas = page.HandleCanvas();
    if (!canvas) return node.SetWorldPosition(OUT_OF_SIGHT);
    canvas->SetEnabled(false);
    if (Camera* camera = PageManager::uiCamera(); camera && !IsLayerInUse(node.GetLayer()))
        camera->HideLayer(node.GetLayer());
    if (page.raycaster()) page.raycaster()->SetEnabled(false);
}

// After a close, new pages are sorted above the newest one that is left.
void RecomputeSortingOrder() {
    State& state = GetState();
    if (GetOpened().empty()) {
        state.lastMaxSortingOrder = FIRST_SORTING_ORDER;
        return;
    }
    BasePage* newest = PageManager::GetPage(state.openedPages.back().pageSpecialPath);
    const engine::Canvas* canvas = newest->HandleCanvas();
    if (canvas && canvas->GetMode() != engine::CanvasMode::Overlay &&
        newest->GetPagePath() != PagePaths::Tutorial)
        state.lastMaxSortingOrder = canvas->GetSortingOrder() + SORTING_STEP;
}

}  // namespace

// --------------------------------------------------------------------------------------------------- set-up

void PageManager::Init() {
    State& state = GetState();
    if (!state.root) state.root = engine::Engine::Current().GetScene().Find(NAME_ROOT);
    if (!state.root) {
        state = State();
        state.root = Node::Create(NAME_ROOT);
        state.root->KeepAcrossScenes();
        CreateUICamera();
        state.uiRoot = state.root->CreateChild(NAME_UI_ROOT);
        state.uiRoot->Add<ForemostPopUp>();
        state.poolRoot = state.root->CreateChild(NAME_UI_POOL_ROOT);
        return;
    }
    state.uiCamera = state.root->Find<Camera>(NAME_UI_CAMERA);
    state.uiRoot = state.root->Find(NAME_UI_ROOT);
    state.poolRoot = state.root->Find(NAME_UI_POOL_ROOT);
}

Node* PageManager::uiRoot() { return GetState().uiRoot.Get(); }
Camera* PageManager::uiCamera() { return GetState().uiCamera.Get(); }

std::shared_ptr<const engine::Template> PageManager::GetTemplateOfPage(const std::string& assetPath) {
    const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(
        AssetBundleConfigMap::GetAssetBundleNameOfAsset(assetPath));
    return bundle ? PackedAssets::LoadTemplate(*bundle, assetPath) : nullptr;
}

bool PageManager::SyncPreloadPage(const std::string& assetPath) {
    if (GetPageName(assetPath).empty()) return false;
    if (GetPreloadPageNode(assetPath)) return true;
    State& state = GetState();
    Node* node = CreatePageNode(assetPath, state.poolRoot.Get());
    if (!node) return false;
    node->SetActive(false);
    state.preloadPool[assetPath] = node;
    return true;
}

Node* PageManager::GetPreloadPageNode(const std::string& assetPath) {
    const auto waiting = GetState().preloadPool.find(assetPath);
    return waiting == GetState().preloadPool.end() ? nullptr : waiting->second.Get();
}

// -------------------------------------------------------------------------------------------------- opening

BasePage* PageManager::OpenPage(const std::string& assetPath, const UiParams* uiParams, bool isOverlay,
                                const Tag& tag) {
    LogUtil::LogInfo(LogUtil::ALL, "open page ", assetPath);
    State& state = GetState();
    if (GetPageName(assetPath).empty()) return nullptr;
    const std::string key = GetPagePath(assetPath, tag);
    BasePage* page = FindOpened(key) != state.openedPages.end() ? GetPage(key) : nullptr;
    if (!page) page = CreatePage(assetPath);
    if (!page) return nullptr;

    const Ref<BasePage> alive(page);
    page->GetNode().SetParent(state.uiRoot.Get());
    page->PageWillAppear();
    MakePageAppear(*page);
    page->PageDidAppear();
    // An overlay that was a normal page before still hangs before the UI camera, so it has to rise as well.
    engine::Canvas* canvas = page->HandleCanvas();
    if (canvas && (!isOverlay || canvas->GetCamera() == state.uiCamera.Get())) {
        canvas->SetCamera(state.uiCamera.Get());
        canvas->SetSortingOrder(state.lastMaxSortingOrder += SORTING_STEP);
    }
    const auto putOnTop = [&] {
        if (const auto entry = FindOpened(key); entry != state.openedPages.end())
            state.openedPages.erase(entry);
        state.openedPages.push_back({key, false});
        state.cachedPages[key] = page;
    };
    putOnTop();
    if (uiParams) page->SetParams(*uiParams);
    // It may have closed itself, as it has nothing to show. A closed page lives on to the end of the frame.
    if (!alive || page->GetNode().IsDestroyed()) return nullptr;
    putOnTop();  // also above what it has opened
    TypableMessage message(MessageType::View_OnOpenPage);
    message.Add(Identifies::OPEN_PAGE, assetPath);
    if (tag) message.Add(Identifies::OPEN_PAGE_TAG, *tag);
    MessageCenter::SendMessage(message);
    return alive.Get();
}

// -------------------------------------------------------------------------------------------------- closing

void PageManager::ClosePage(const std::string& pathOrKey, const Tag& tag, bool softClose) {
    State& state = GetState();
    TypableMessage message(MessageType::View_OnClosePage);
    message.Add(Identifies::CLOSE_PAGE, pathOrKey);
    if (tag) message.Add(Identifies::CLOSE_PAGE_TAG, *tag);
    MessageCenter::SendMessage(message);
    LogUtil::LogInfo(LogUtil::ALL, "close page ", pathOrKey);

    const std::string key = GetPagePath(pathOrKey, tag);
    BasePage* page = GetPage(key);
    // When nothing closes, those who wait for the close hear of it a second time.
    if (!page) return MessageCenter::SendMessage(message);

    if (const auto entry = FindOpened(key); entry != state.openedPages.end()) {
        if (softClose) {
            page->PageWillDisappear();
            if (const auto hidden = FindOpened(key); hidden != state.openedPages.end())
                hidden->isSoftClosed = true;
            MakePageDisappear(*page);
            page->PageDidDisappear();
        } else {
            state.openedPages.erase(entry);
            state.cachedPages.erase(key);
            page->GetNode().Destroy();
        }
    }
    RecomputeSortingOrder();
}

void PageManager::CloseTopestPage() {
    const std::string key = GetTopestPage();
    if (!key.empty()) ClosePage(key);
}

// Toasts included. What a listener opens on hearing of a close stays: it may do so each time.
void PageManager::CloseAllPage() {
    const std::vector<PageMeta> opened = GetOpened();
    for (auto page = opened.rbegin(); page != opened.rend(); ++page)
        if (GetPage(page->pageSpecialPath)) ClosePage(page->pageSpecialPath);
    RecomputeSortingOrder();
}

// -------------------------------------------------------------------------------------------------- queries

const std::vector<PageMeta>& PageManager::openedPages() { return GetOpened(); }

bool PageManager::IsPageOpened(const std::string& assetPath, const Tag& tag) {
    const auto entry = FindOpened(GetPagePath(assetPath, tag));
    return entry != GetState().openedPages.end() && !entry->isSoftClosed;
}

bool PageManager::IsPageTopest(const std::string& key) {
    const std::vector<PageMeta>& opened = GetOpened();
    return !opened.empty() && opened.back().pageSpecialPath == key && !opened.back().isSoftClosed;
}

std::string PageManager::GetTopestPage() {
    const std::vector<PageMeta>& opened = GetOpened();
    const auto newest = std::find_if(opened.rbegin(), opened.rend(), [](const PageMeta& page) {
        return !IsTinyTipsPage(page.pageSpecialPath);
    });
    return newest == opened.rend() ? "" : newest->pageSpecialPath;
}

bool PageManager::IsTinyTipsPage(const std::string& key) {
    return key.find(PagePaths::TinyTips) != std::string::npos;
}

BasePage* PageManager::GetPage(const std::string& key) {
    const auto cached = GetState().cachedPages.find(key);
    BasePage* page = cached == GetState().cachedPages.end() ? nullptr : cached->second.Get();
    return page && !page->GetNode().IsDestroyed() ? page : nullptr;
}

std::string PageManager::GetPagePath(const std::string& assetPath, const Tag& tag) {
    return tag ? assetPath + "/" + *tag : assetPath;
}

}  // namespace game
