#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ui/collection/row_list.h"
#include "ui/pager/server_pages.h"

namespace game {

class ItemMap;
struct GuildModel;

// The server's guilds by their rank, ten on a page: for players who look for one, and for members who
// compare. A touch on one asks for its details. It stays marked, on whichever page it comes again.
class GuildListView : public BaseComponent {
  public:
    bool isRanking = false;  // set in the template: the list of members, which tells the guilds' points, too

    // Shows the page that the server's answer has brought.
    void Show(const ItemMap& answer);
    // Shows what a search has found. How it ranks, the answer doesn't tell.
    void ShowFound(const ItemMap& answer);

    void OnCreate() override;

  private:
    void ShowGuilds(const ItemMap& answer);
    void Reload() { Run(m_rows->Show(GetNode(), int(m_guilds.size()))); }
    void FillRow(CollectionViewCell& cell, int row);
    void Pick(const GuildModel& guild);
    void Ask(int page) const;

    std::vector<std::shared_ptr<GuildModel>> m_guilds;
    int m_page = 1;
    bool m_isRanked = true;
    std::string m_picked;  // by its short id
    std::optional<RowList> m_rows;
    ServerPages m_pages{[this](int page) { Ask(page); }};
};

}  // namespace game
