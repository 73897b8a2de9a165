#pragma once
#include <memory>
#include <string>

#include "ui/base_page.h"

namespace game {

class WebView;

// Shows a page of the web inside of the game: the forum and the help.
class WebViewPage : public BaseClosablePage {
  public:
    // Only on Android; elsewhere nothing opens.
    static void Open(const std::string& url);

    WebViewPage();
    ~WebViewPage() override;

    std::string GetPagePath() const override;
    // "url". Nothing but http and https addresses is loaded.
    void SetParams(const UiParams& uiParams) override;
    ButtonCom* closeButton() override;
    void ClosePage() override;

    void OnActivate() override;
    void OnDeactivate() override;
    void OnStart() override;

  private:
    void StartWebView();
    void OnBackClicked();
    void OnForwardClicked();
    bool OnShouldClose();
    void OnPageFinished(int statusCode, const std::string& url);
    engine::Routine LoadingProgress();

    std::string m_url;
    std::unique_ptr<WebView> m_webView;
    engine::RoutineHandle m_loadingHandle;
    bool m_isLoading = false;  // also when the bar has grown to its end
};

}  // namespace game
