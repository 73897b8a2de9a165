#include "ui/own_page.h"

#include "engine/scene/node.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

void CloseOwnPage(const engine::Node& node) {
    for (const PageMeta& opened : PageManager::openedPages()) {
        const std::string key = opened.pageSpecialPath;
        if (const BasePage* page = PageManager::GetPage(key); page && node.IsBelow(page->GetNode()))
            return PageManager::ClosePage(key);
    }
    const BasePage* closed = node.GetInParents<BasePage>();
    if (!closed || !closed->GetNode().IsDestroyed()) PageManager::CloseTopestPage();
}

}  // namespace game
