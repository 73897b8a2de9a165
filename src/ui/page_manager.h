#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ui/base_view.h"

namespace engine {
class Camera;
class Node;
class Template;
}  // namespace engine

namespace game {

class BasePage;

// An open page: its key, and whether it is only hidden.
struct PageMeta {
    std::string pageSpecialPath;
    bool isSoftClosed = false;
};

// Opens, hides, reopens and closes every full screen and every alert. A page is known by its key: the asset
// path of its template, or that path, "/" and a tag, so that one template can be open several times. Each
// page that opens comes to lie above the others, and the rest of the app hears of it by two messages.
class PageManager {
  public:
    using Tag = std::optional<std::string>;  // an empty tag is a tag

    // Finds or makes the root objects, the UI camera among them.
    static void Init();

    // Nothing when there is no such template; then nothing has changed. An overlay page keeps the canvas of
    // its template and takes no part in the sorting.
    static BasePage* OpenPage(const std::string& assetPath, const UiParams* uiParams = nullptr,
                              bool isOverlay = false, const Tag& tag = {});
    static BasePage* OpenPage(const std::string& assetPath, const UiParams& uiParams, bool isOverlay = false,
                              const Tag& tag = {}) {
        return OpenPage(assetPath, &uiParams, isOverlay, tag);
    }
    // A soft close only hides the page: it comes back as it was.
    static void ClosePage(const std::string& pathOrKey, const Tag& tag = {}, bool softClose = false);
    static void CloseTopestPage();
    static void CloseAllPage();

    static bool IsPageOpened(const std::string& assetPath, const Tag& tag = {});
    static bool IsPageTopest(const std::string& key);
    // The newest page that is no toast, also when it is hidden; empty when there is none.
    static std::string GetTopestPage();
    static bool IsTinyTipsPage(const std::string& key);
    static BasePage* GetPage(const std::string& key);
    static std::string GetPagePath(const std::string& assetPath, const Tag& tag = {});
    static const std::vector<PageMeta>& openedPages();
    static int OpenedPageCount() { return int(openedPages().size()); }

    // Makes a page before it is needed; its first opening then costs nothing.
    static bool SyncPreloadPage(const std::string& assetPath);
    static engine::Node* GetPreloadPageNode(const std::string& assetPath);
    static std::shared_ptr<const engine::Template> GetTemplateOfPage(const std::string& assetPath);

    static engine::Node* uiRoot();
    static engine::Camera* uiCamera();
};

}  // namespace game
