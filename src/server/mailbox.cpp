#include "server/mailbox.h"

#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/erase_if.h"
#include "server/login.h"
#include "server/words.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using Torvane::Game::PBServerLetterDatabase;
using Torvane::Game::PBServerMailModel;

constexpr std::chrono::days KEPT(14);

std::string Fill(std::string text, const std::vector<std::string>& texts) {
    for (size_t i = 0; i < texts.size(); ++i) {
        const std::string place = fmt::format("{{{}}}", i);
        for (size_t at = 0; (at = text.find(place, at)) != std::string::npos; at += texts[i].size())
            text.replace(at, place.size(), texts[i]);
    }
    return text;
}

}  // namespace

Mailbox::Mailbox(Answers& answers, Login& login, const Content& content, const Words& words,
                 const World& world)
    : m_content(content), m_words(words), m_world(world) {
    answers.Add("mail/get", this, &Mailbox::Get);
    answers.Add("mail/collect", this, &Mailbox::Collect);
    answers.Add("mail/delete", this, &Mailbox::Delete);
    login.AddPart([this](Member& member, MemberLoginResponseData& reply) {
        PostWhatIsDue(member);
        const auto& letters = member.letters();
        const bool hasUnread =
            std::any_of(letters.begin(), letters.end(), [&](const PBServerMailModel& letter) {
                return ToTime(letter.date()) >= ToTime(member.last_mail_check());
            });
        reply.mutable_member()->set_hasunreadmail(hasUnread);
    });
}

PBServerMailModel Mailbox::Write(const Member& member, const std::string& name,
                                 const std::vector<std::string>& texts,
                                 const std::vector<Reward>& rewards) const {
    PBServerMailModel letter;
    for (const Reward& reward : rewards) *letter.add_rewards() = reward;
    for (const auto& entry : m_content.Get<PBServerLetterDatabase>().configs_map()) {
        const auto& row = entry.value();
        if (row.lettername() != name) continue;
        const std::string &language = member.record().langauage(), key = "letter." + name;
        letter.set_title(Fill(m_words.Get(key + ".title", language), texts));
        letter.set_description(Fill(m_words.Get(key, language), texts));
        for (const Reward& reward : ReadAwards(row.awardtypes(), row.awarditemids(), row.awarditemnums()))
            *letter.add_rewards() = reward;
    }
    return letter;
}

void Mailbox::Post(Member& member, PBServerMailModel letter) {
    letter.set__id(fmt::format("letter{:016x}", m_world.roll()));
    letter.set_date(ToText(m_world.now()));
    *member.add_letters() = std::move(letter);
}

void Mailbox::Post(Member& member, const std::string& name, const std::vector<std::string>& texts) {
    Post(member, name, texts, {});
}
void Mailbox::Post(Member& member, const std::string& name, const std::vector<std::string>& texts,
                   const std::vector<Reward>& rewards) {
    Post(member, Write(member, name, texts, rewards));
}

void Mailbox::PostWhatIsDue(Member& member) {
    EraseIf(member.mutable_letters(), [now = m_world.now()](const PBServerMailModel& letter) {
        return now - ToTime(letter.date()) >= KEPT;
    });
    for (const Sender& sender : m_senders) sender(member);
}

// Letters of the very second of the last check come again, or one that was posted right after it would be
// lost. The game knows its letters by their ids.
Outcome Mailbox::Get(Member& member, const MailGetRequest& request, Payload& payload) {
    PostWhatIsDue(member);
    auto& reply = *payload.mutable_mailget();
    const Time now = m_world.now(), lastCheck = ToTime(request.lastmailchecktime());
    reply.set_lastmailchecktime(ToText(now));
    for (const PBServerMailModel& letter : member.letters())
        if (ToTime(letter.date()) >= lastCheck) *reply.add_mails() = letter;
    member.set_last_mail_check(ToNumber(now) + 1);
    return Yes();
}

// The game grants what a letter brings. It asks again when an answer is lost, and must then hear the same.
Outcome Mailbox::Collect(Member& member, const MailCollectRequest& request, Payload&) {
    for (PBServerMailModel& letter : *member.mutable_letters())
        if (letter._id() == request.mailid()) letter.set_collected(true);
    return Yes();
}

Outcome Mailbox::Delete(Member& member, const MailDeleteRequest& request, Payload&) {
    EraseIf(member.mutable_letters(),
            [&](const PBServerMailModel& letter) { return letter._id() == request.mailid(); });
    return Yes();
}

}  // namespace server
