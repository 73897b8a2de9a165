#include <vector>

#include "assets/packed_assets.h"
#include "engine/base/device.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/text.h"
#include "native/web_view.h"

namespace game {
namespace {

// Every page is there at once.
class DesktopWebView : public WebView {
  public:
    explicit DesktopWebView(engine::Node& place) {
        const auto look = PackedAssets::LoadTemplate("ab_ui.ab", "OpenedInBrowser");
        m_shown = look ? look->Instantiate(&place) : nullptr;
        if (m_shown) m_shown->SetActive(false);
    }
    ~DesktopWebView() override {
        if (m_shown) m_shown->Destroy();
    }

    void Load(const std::string& url) override {
        m_history.resize(m_history.empty() ? 0 : m_current + 1);
        m_history.push_back(url);
        m_current = m_history.size() - 1;
        engine::Device::Current().OpenUrl(url);
        ShowCurrent();
    }
    void Show() override { SetShown(true); }
    void Hide() override { SetShown(false); }
    bool CanGoBack() const override { return m_current > 0; }
    bool CanGoForward() const override { return m_current + 1 < m_history.size(); }
    void GoBack() override {
        --m_current;
        ShowCurrent();
    }
    void GoForward() override {
        ++m_current;
        ShowCurrent();
    }

  private:
    void SetShown(bool isShown) {
        if (m_shown) m_shown->SetActive(isShown);
    }
    void ShowCurrent() {
        const std::string url = m_history[m_current];
        if (auto* address = m_shown ? m_shown->Find<engine::Text>("paper/address") : nullptr)
            address->SetText(engine::EscapeMarkup(url));
        if (onPageStarted) onPageStarted(url);
        if (onPageFinished) onPageFinished(200, url);
    }

    engine::Ref<engine::Node> m_shown;
    std::vector<std::string> m_history;
    size_t m_current = 0;
};

[[maybe_unused]] const bool s_isMade = [] {
    WebView::Make = [](engine::Node& place) { return std::make_unique<DesktopWebView>(place); };
    return true;
}();

}  // namespace
}  // namespace game
