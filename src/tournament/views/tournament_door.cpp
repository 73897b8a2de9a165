// The way from the home screen into the tournament: the server lets the player in and chooses whom he meets.
#include "app/message_center.h"
#include "home/door.h"
#include "home/page_paths.h"
#include "player/user_model.h"
#include "tournament/page_paths.h"
#include "tournament/tournament_calls.h"
#include "tournament/tournament_identifies.h"
#include "tournament/tournament_model.h"
#include "ui/page_manager.h"

namespace game {
namespace {

// The page may be open: then a new season has begun on it.
void OnEntered(Message& answer) {
    if (!PageManager::IsPageOpened(PagePaths::Tournament)) {
        PageManager::OpenPage(PagePaths::Tournament, answer);
        PageManager::OpenPage(PagePaths::CommonUI);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_HomeMap_Closed));
    }
    if (!answer.Get<bool>(TournamentIdentifies::IS_NEW_SEASON))
        return MessageCenter::SendMessage(TypableMessage(MessageType::View_Tournament_WithoutPopup));
    ItemMap params;
    params.Set(TournamentIdentifies::BRACKET_SELECT_ID,
               AppState::CurrentUserContext()->model().tournamentModel->currentBracketID);
    PageManager::OpenPage(PagePaths::TournamentPopup, params);
}

const Door s_tournament(Place::Tournament, [] {
    const MessageEvent handler = MessageEvent::To<&OnEntered>();
    if (!MessageCenter::CheckListenerRegisted(MessageType::Model_Tournament_EnterSuccess, handler))
        MessageCenter::AddListener(MessageType::Model_Tournament_EnterSuccess, handler);
    player<TournamentCalls>().RequestTournamentEnter();
});

}  // namespace
}  // namespace game
