#pragma once
#include <functional>
#include <optional>
#include <string>

#include "ui/base_view.h"

namespace Torvane::Game {
class PBServerMemberModel;
}

namespace game {

// One save of the player's, as he chooses between several: where it lies, and how far he has come there.
struct ServerDataItemCellViewModel {
    std::string serverName;
    std::string serverId;
    bool localData = false;  // on this phone
    bool cloudData = false;  // of the same server, but not on this phone
    int userLevel = 0;
    double power = 0;  // of his team
    std::string userName;
    std::string lastLoginDesc;
    std::string userProfileName;
    std::function<void()> chooseAction;
    bool showChooseButton = false;
    bool emptyData = false;  // he hasn't played there yet
    bool isGoing = false;    // he gives it up with his choice
    bool isBest = false;     // it has come furthest: its button is the green one

    // What he plays just now.
    static ServerDataItemCellViewModel MakeOwn();
    static ServerDataItemCellViewModel Make(const Torvane::Game::PBServerMemberModel& member);
    // The same to look at, without a button.
    ServerDataItemCellViewModel MakeCopyToShow() const;
    bool HasComeFurtherThan(const ServerDataItemCellViewModel& other) const;
};

// The card that shows it.
class ServerDataItemCellView : public BaseView {
  public:
    void UpdateContent(const ServerDataItemCellViewModel& viewModel);

    // Puts a card into a slot, or takes the one that is there.
    static void ShowIn(engine::Node* slot, const char* name, const ServerDataItemCellViewModel& viewModel);

  private:
    void ShowPlayer(const ServerDataItemCellViewModel& viewModel);
};

// Asks whether this is the save that the player wants, and shows the one that is lost with his choice, if
// any. It stays open until its opener closes it.
void ConfirmServerData(const ServerDataItemCellViewModel& chosen,
                       const std::optional<ServerDataItemCellViewModel>& lost,
                       std::function<void()> sureEvent);
void CloseServerDataConfirmation();

}  // namespace game
