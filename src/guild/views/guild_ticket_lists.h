#pragma once
#include <string>
#include <vector>

#include "ui/base_view.h"

namespace game {

// The player's tickets for the next draw.
class GuildTicketPackageContentView : public BaseView {
  public:
    void UpdateContents(const std::vector<std::string>& tickets);
};

// The last draw: its winning number, and the tickets that the player had.
class GuildTicketHistoryContentView : public BaseView {
  public:
    void UpdateContent(const std::string& openTicket, const std::vector<std::string>& tickets);
};

}  // namespace game
