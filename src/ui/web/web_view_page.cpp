#include "ui/web/web_view_page.h"

#include "app/log_util.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "engine/files/web_request.h"
#include "engine/scene/component_type.h"
#include "native/web_view.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/util.h"

namespace game {
namespace {

constexpr const char* URL = "url";
constexpr const char* CLOSE = "frame/bar/CloseButton";
constexpr const char* BACK = "frame/bar/BackButton";
constexpr const char* FORWARD = "frame/bar/ForwardButton";
constexpr const char* FILLER = "frame/bar/Progress/filler";

constexpr float FULL_WIDTH = 750;
constexpr float FIRST_WIDTH = 5, WIDTH_STEP = 6.25f;  // full after two seconds

}  // namespace

WebViewPage::WebViewPage() = default;
WebViewPage::~WebViewPage() = default;

void WebViewPage::Open(const std::string& url) {
    if (!Util::IsAndroidPlatform()) return;
    UiParams uiParams;
    uiParams.Set(URL, url);
    PageManager::OpenPage(PagePaths::WebView, uiParams, true);
}

std::string WebViewPage::GetPagePath() const { return PagePaths::WebView; }

void WebViewPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_url = uiParams.Get<std::string>(URL);
    LogUtil::LogDebug(LogUtil::ALL, "webview url = ", m_url);
}

ButtonCom* WebViewPage::closeButton() { return root()->Find<ButtonCom>(CLOSE); }

void WebViewPage::OnActivate() {
    BaseClosablePage::OnActivate();
    ShowPart("frame/bar", true);
    BindClick(BACK, [this] { OnBackClicked(); });
    BindClick(FORWARD, [this] { OnForwardClicked(); });
}

void WebViewPage::OnDeactivate() {
    BaseClosablePage::OnDeactivate();
    m_loadingHandle.Stop();
}

void WebViewPage::OnStart() {
    if (!m_webView) StartWebView();
    if (!m_webView) return;
    if (Util::IsAndroidPlatform()) {
        m_isLoading = true;
        m_loadingHandle = Run(LoadingProgress());
    }
    if (engine::IsWebAddress(m_url))
        m_webView->Load(m_url);
    else
        engine::LogWarning("this is no address of the web: " + m_url);
    m_webView->Show();
}

void WebViewPage::StartWebView() {
    engine::Node* content = FindPart("frame/content");
    if (!content || !WebView::Make) return;
    m_webView = WebView::Make(*content);
    m_webView->onShouldClose = [this] { return OnShouldClose(); };
    m_webView->onPageFinished = [this](int statusCode, const std::string& url) {
        OnPageFinished(statusCode, url);
    };
    m_webView->onPageStarted = [](const std::string& url) {
        LogUtil::LogDebug(LogUtil::ALL, "OnPageStarted, url = ", url);
    };
}

void WebViewPage::OnBackClicked() {
    if (m_webView && m_webView->CanGoBack()) m_webView->GoBack();
}

void WebViewPage::OnForwardClicked() {
    if (m_webView && m_webView->CanGoForward()) m_webView->GoForward();
}

// The page closes it, never itself.
bool WebViewPage::OnShouldClose() {
    if (!m_webView->CanGoBack()) ClosePage();
    return false;
}

void WebViewPage::OnPageFinished(int statusCode, const std::string& url) {
    LogUtil::LogDebug(LogUtil::ALL, "OnPageFinished, url = ", url, " , statusCode = ", statusCode);
    const std::string forum = Settings::Get("links.forum");
    if (!m_isLoading || forum.empty() || url.find(forum) == std::string::npos) return;
    m_isLoading = false;
    m_loadingHandle.Stop();
    ShowPart(FILLER, false);
}

engine::Routine WebViewPage::LoadingProgress() {
    const engine::Ref<engine::Node> filler = FindPart(FILLER);
    if (filler) filler->SetActive(true);
    for (float width = FIRST_WIDTH; filler && width < FULL_WIDTH;) {
        filler->SetSize(engine::Axis::Horizontal, width += WIDTH_STEP);
        co_await engine::NextFrame();
    }
}

void WebViewPage::ClosePage() {
    if (m_webView) {
        m_webView->onShouldClose = nullptr;
        m_webView->onPageFinished = nullptr;
        m_webView->onPageStarted = nullptr;
        m_webView->Hide();
    }
    PageManager::ClosePage(GetPagePath());
}

static const engine::RegisterComponent s_webViewPage = engine::ComponentFields<WebViewPage>("WebViewPage");

}  // namespace game
