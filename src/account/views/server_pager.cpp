#include "account/views/server_pager.h"

#include "ui/pager/page_container_view.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

constexpr int NUMBERS_IN_A_ROW = 10;

// The page's servers fill the container's slots from the first on.
void ShowPage(engine::Node& container, const std::vector<ServerDataItemCellViewModel>& servers, int perPage,
              int page) {
    TransformExtension::DeActiveAllChildren(container);
    if (engine::Node* nothing = container.Find("nothing")) nothing->SetActive(servers.empty());
    for (int place = 0; place < perPage; ++place) {
        const size_t index = size_t((page - 1) * perPage + place);
        engine::Node* slot = container.Find(fmt::format("OtherServer_{}", place));
        if (!slot || index >= servers.size()) return;
        slot->SetActive(true);
        ServerDataItemCellView::ShowIn(slot, "Card", servers[index]);
    }
}

}  // namespace

void ShowServerPages(PageContainerView& pager, engine::Node& container, int perPage,
                     std::vector<ServerDataItemCellViewModel> servers) {
    const int pages = (int(servers.size()) + perPage - 1) / perPage;
    ShowPage(container, servers, perPage, 1);
    pager.Init();
    PageModel model{.totalDataCount = pages * perPage,
                    .dataInOnePage = perPage,
                    .numInOnePage = NUMBERS_IN_A_ROW,
                    .filterTutorial = true,
                    .selectedColor = "#7A4A1EFF",
                    .unselectedColor = "#C39A6BFF"};
    model.onPageChanged = [shown = engine::Ref<engine::Node>(&container), servers = std::move(servers),
                           perPage](const PageNumberModel& page) {
        if (shown) ShowPage(*shown, servers, perPage, page.pageNum);
    };
    pager.ReloadPages(std::move(model));
}

}  // namespace game
