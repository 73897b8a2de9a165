#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace game {

class CommonButton;
class Message;
struct BaseAlertComModel;
struct GuildModel;
struct GuildSocialMemberModel;

// Shows one of the guild's boxes: its title by its key, its template in the bundle "ab_ui.ab", and the tag by
// which it is found again.
struct GuildBox {
    const char* tag;
    const char* title;
    const char* content;
    float height;

    void Open(std::shared_ptr<BaseAlertComModel> model) const;
    void Close() const;
};

// --- naming one
void OpenGuildCreateBox();
void OpenGuildRenameBox();

// Another guild, with a button to join it if he may.
void OpenGuildDetailBox(std::shared_ptr<GuildModel> guild, bool disableJoinButtonStatus);

void OpenGuildUpgradeBox(const GuildModel& guild);
// A button that makes the guild grow, or says that it can't grow any more.
void ShowGuildUpgradeButton(CommonButton& button, const std::string& title, int32_t guildLevel,
                            CustomDouble guildPoints);

// --- lists that begin with the page of the server's answer. While one is open, it takes further pages itself
void OpenGuildRank(const Message& answer);
void OpenGuildMemberList(const Message& answer);
void OpenGuildApplicationList(const Message& answer);

void OpenGuildMemberInfo(std::shared_ptr<GuildSocialMemberModel> member);

// --- what the guild does together, as the server tells of it
void OpenGuildSignBox(const Message& answer);
void OpenGuildTicket(const Message& answer);
// A ticket that was just bought, and what it has brought.
void OpenGuildTicketDetail(const Message& answer, const OrderedMap<int32_t, CustomDouble>& rewards);

}  // namespace game
