// The way from the home screen to the guild's pages: the server knows which one.
#include "app/identifies.h"
#include "app/message_center.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/page_paths.h"
#include "guild/views/guild_page.h"
#include "home/door.h"
#include "player/user_model.h"
#include "ui/page_manager.h"

namespace game {
namespace {

void OnHasNone(Message&) { player<GuildController>().Guild_RequestEnterOverviewList(1); }

// While he turns the pages there, the page itself listens.
void OnListed(Message& answer) {
    if (!PageManager::IsPageOpened(PagePaths::GuildOverview) &&
        answer.Get<int>(Identifies::GUILD_PAGE_INDEX) == 1)
        PageManager::OpenPage(PagePaths::GuildOverview, answer);
}
void OnHasOne(Message&) {
    if (const auto& own = AppState::CurrentUserContext()->model().guildModel)
        player<GuildController>().Guild_GetDetailToOpenUI(own->guildID);
}
// Only the details say who leads.
void OnDetail(Message& answer) {
    const auto detail = answer.Get<GuildController::Guild>(Identifies::GUILD_DETAIL);
    const auto& own = AppState::CurrentUserContext()->model().guildModel;
    if (!detail || !own || detail->guildID != own->guildID || PageManager::IsPageOpened(PagePaths::Guild))
        return;
    own->leaderShortID = detail->leaderShortID;
    own->leaderUserName = detail->leaderUserName;
    OpenGuildPage();
}

const Door s_guild(Place::Guild, [] {
    const std::pair<MessageType, MessageEvent> answers[] = {
        {MessageType::Model_Guild_EnterGuild_Success, MessageEvent::To<&OnHasOne>()},
        {MessageType::Model_Guild_GetDetailOpen_Success, MessageEvent::To<&OnDetail>()},
        {MessageType::Model_Guild_EmptryGuild_Enter, MessageEvent::To<&OnHasNone>()},
        {MessageType::Model_Guild_EnterGuildOverviewList_Success, MessageEvent::To<&OnListed>()}};
    for (const auto& [type, handler] : answers)
        if (!MessageCenter::CheckListenerRegisted(type, handler)) MessageCenter::AddListener(type, handler);
    player<GuildController>().Guild_RequestEnter();
});

}  // namespace
}  // namespace game
