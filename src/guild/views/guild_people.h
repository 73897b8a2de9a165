#pragma once
#include <memory>
#include <string>

#include "app/identifies.h"
#include "app/message.h"

namespace engine {
class Component;
}

namespace game {

struct GuildSocialMemberModel;

// Makes a box's model from the page of people that the server's answer has brought: `people` is its list of
// them, `item` says where the answer has it.
template <class Model, class List>
std::shared_ptr<Model> ReadGuildPage(const Message& answer, List Model::*people, const char* item) {
    auto shown = std::make_shared<Model>();
    shown.get()->*people = answer.Get<List>(item);
    shown->pageIndex = answer.Get<int>(Identifies::GUILD_PAGE_INDEX);
    shown->totalPage = answer.Get<int>(Identifies::GUILD_TOTAL_PAGE);
    return shown;
}

// When a member was last there. Begun days and hours count as whole ones.
std::string TellLastOnlineTime(const GuildSocialMemberModel& member);

}  // namespace game
