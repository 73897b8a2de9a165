// The way from the home screen to the guild's pages: the server knows which one.
#include "app/identifies.h"
#include "app/message_center.h"
#include "guild/guild_controller.h"
#include "guild/page_paths.h"
#include "guild/views/guild_page.h"
#include "home/door.h"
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
    if (!PageManager::IsPageOpened(PagePaths::Guild)) OpenGuildPage();
}

const Door s_guild(Place::Guild, [] {
    const std::pair<MessageType, MessageEvent> answers[] = {
        {MessageType::Model_Guild_EnterGuild_Success, MessageEvent::To<&OnHasOne>()},
        {MessageType::Model_Guild_EmptryGuild_Enter, MessageEvent::To<&OnHasNone>()},
        {MessageType::Model_Guild_EnterGuildOverviewList_Success, MessageEvent::To<&OnListed>()}};
    for (const auto& [type, handler] : answers)
        if (!MessageCenter::CheckListenerRegisted(type, handler)) MessageCenter::AddListener(type, handler);
    player<GuildController>().Guild_RequestEnter();
});

}  // namespace
}  // namespace game
