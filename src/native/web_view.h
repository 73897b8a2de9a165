#pragma once
#include <functional>
#include <memory>
#include <string>

namespace engine {
class Node;
}

namespace game {

// A browser inside of the game. It shows itself over a node of a page and ends with that.
class WebView {
  public:
    virtual ~WebView() = default;

    virtual void Load(const std::string& url) = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual bool CanGoBack() const = 0;
    virtual bool CanGoForward() const = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    std::function<void(const std::string& url)> onPageStarted;
    std::function<void(int statusCode, const std::string& url)> onPageFinished;
    std::function<bool()> onShouldClose;  // answers whether it may close itself

    // The phone's own. On a computer a stand-in shows the address and opens it in the computer's browser.
    static inline std::function<std::unique_ptr<WebView>(engine::Node& place)> Make;
};

}  // namespace game
