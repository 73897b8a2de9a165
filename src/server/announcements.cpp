#include "server/announcements.h"

#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/files.h"
#include "server/login.h"

namespace server {

using namespace marchlit::protobuf;
using Torvane::Game::PBServerNewsDatabase;

Announcements::Announcements(Answers& answers, Login& login, std::filesystem::path folder,
                             const Content& content, const std::string& address)
    : m_folder(std::move(folder)), m_content(content), m_address(address) {
    answers.Add("announcement/get", this, &Announcements::Get);
    login.AddPart([this](Member& member, MemberLoginResponseData& reply) {
        reply.mutable_member()->set_needshowannouncement(member.last_news() < FindNewest());
    });
}

int Announcements::FindNewest() const {
    int newest = 0;
    for (const auto& entry : m_content.Get<PBServerNewsDatabase>().configs_map())
        newest = std::max(newest, entry.key());
    return newest;
}

// The newest first. Whoever has looked isn't pointed to it any more.
Outcome Announcements::Get(const Caller& caller, const AnnouncementGetRequest&, Payload& payload) {
    const auto& rows = m_content.Get<PBServerNewsDatabase>().configs_map();
    auto& reply = *payload.mutable_announcementget();
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        const std::string file = m_address + PATH + row->value().filename();
        auto& announcement = *reply.add_announcement();
        announcement.set_postid(std::to_string(row->key()));
        announcement.set_thumbnail(file + ".png");
        announcement.set_url(file + ".html");
    }
    if (caller.member) caller.member->set_last_news(FindNewest());
    return Yes();
}

Reply Announcements::GetFile(const std::string& path) const {
    const auto file = FindFile(m_folder, path.substr(std::string_view(PATH).size()));
    const std::optional<std::string> bytes = file ? ReadFile(*file) : std::nullopt;
    if (!bytes) return {.status = 404};
    return {.body = *bytes,
            .contentType = file->extension() == ".html" ? "text/html; charset=utf-8" : "image/png"};
}

}  // namespace server
