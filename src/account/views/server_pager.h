#pragma once
#include <functional>

#include "account/views/server_data_item_cell_view.h"

namespace game {

class PageContainerView;

// Cards of saves on other servers, some on each page. The pager's content holds their container.
void ShowServerPages(PageContainerView& pager, engine::Node& container, int perPage,
                     std::vector<ServerDataItemCellViewModel> servers);

}  // namespace game
