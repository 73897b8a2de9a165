/*
 * Keeps each member's letters, posts new ones, and answers the game when it fetches, collects or
 * deletes them. Two lists stand beside the letters, tied to them by letter id: payments, which
 * tell on which devices a reward was collected and whether a stored game holds it, and words, from
 * which the text is made when a letter is sent. Backups calls back when a device stores its game
 * or goes on from the save, which settles payments or opens them again. Old letters go and senders
 * post new ones at login and at each fetch.
 */
#include "server/mailbox.h"

#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/backups.h"
#include "server/content.h"
#include "server/erase_if.h"
#include "server/login.h"
#include "server/words.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using marchlit::server::LetterPayment;
using marchlit::server::LetterWords;
using Torvane::Game::PBServerLetterDatabase;
using Torvane::Game::PBServerMailModel;

constexpr std::chrono::days KEPT(14);

// What is kept beside the letters stands in lists of its own; nothing where the letter has no entry there.
template <class Notes>
auto* FindNote(Notes* notes, const std::string& letterId) {
    const auto found =
        std::ranges::find_if(*notes, [&](const auto& note) { return note.letter_id() == letterId; });
    return found == notes->end() ? nullptr : &*found;
}

LetterPayment* FindPayment(Member& member, const std::string& letterId) {
    return FindNote(member.mutable_payments(), letterId);
}

// Has to run after letters are erased, or the notes of those just gone stay until the next time.
template <class Notes>
void ForgetLostLetters(Notes* notes, const Member& member) {
    EraseIf(notes, [&](const auto& note) {
        return std::ranges::find(member.letters(), note.letter_id(), &PBServerMailModel::_id) ==
               member.letters().end();
    });
}

// Whether the game on a device has what the letter brought. Letters without an entry are from before there
// were any.
bool IsPaid(const PBServerMailModel& letter, const LetterPayment* payment, const std::string& deviceId) {
    // Collected on phone A and not yet stored, a letter is paid for A but still open for B. Once a
    // save holds it, it is paid for each device.
    return letter.collected() &&
           (!payment || payment->is_saved() ||
            std::ranges::find(payment->device_ids(), deviceId) != payment->device_ids().end());
}

// The device has stored its game: whoever goes on from there has what was paid on it.
void KeepPayments(Member& member, const std::string& deviceId) {
    for (LetterPayment& payment : *member.mutable_payments())
        if (std::ranges::find(payment.device_ids(), deviceId) != payment.device_ids().end())
            payment.set_is_saved(true);
    // Letters deleted before their payment was stored have been waiting for this. Their payments
    // go later, with ForgetLostLetters.
    EraseIf(member.mutable_letters(), [&](const PBServerMailModel& letter) {
        const LetterPayment* payment = FindPayment(member, letter._id());
        return payment && payment->is_saved() && payment->is_deleted();
    });
}

// The device has lost its game and goes on from the save. Letters that the save knows nothing of wait again,
// and the mailbox shows that something does.
void TakeBackPayments(Member& member, const std::string& deviceId) {
    for (LetterPayment& payment : *member.mutable_payments()) {
        if (payment.is_saved()) continue;
        // The letter's collected flag stays set; without this id on the list IsPaid says no for
        // the device all the same.
        EraseIf(payment.mutable_device_ids(), [&](const std::string& id) { return id == deviceId; });
        // The login takes letters dated at or after this time for unread, so 0 brings the waiting
        // ones to notice.
        member.set_last_mail_check(0);
    }
}

std::string Fill(std::string text, const google::protobuf::RepeatedPtrField<std::string>& values) {
    for (int i = 0; i < values.size(); ++i) {
        const std::string place = fmt::format("{{{}}}", i);
        // Goes on behind the inserted value, as a value that itself holds the same place mark
        // would otherwise be replaced without end.
        for (size_t at = 0; (at = text.find(place, at)) != std::string::npos; at += values[i].size())
            text.replace(at, place.size(), values[i]);
    }
    return text;
}

}  // namespace

Mailbox::Mailbox(Answers& answers, Login& login, Backups& backups, const Content& content, const Words& words,
                 const World& world)
    : m_content(content), m_words(words), m_world(world) {
    answers.Add("mail/get", this, &Mailbox::Get);
    answers.Add("mail/collect", this, &Mailbox::Collect);
    answers.Add("mail/delete", this, &Mailbox::Delete);
    backups.SetListener({.onStored = &KeepPayments, .onTaken = &TakeBackPayments});
    login.AddPart([this](Member& member, MemberLoginResponseData& reply) {
        // Senders run before the check, so a letter that they post now already counts.
        PostWhatIsDue(member);
        const auto& letters = member.letters();
        const bool hasUnread =
            std::any_of(letters.begin(), letters.end(), [&](const PBServerMailModel& letter) {
                return ToTime(letter.date()) >= ToTime(member.last_mail_check());
            });
        reply.mutable_member()->set_hasunreadmail(hasUnread);
    });
}

// Writes no text: name and values are kept, and Write makes the words when the letter goes out, in
// the language the member has then. Each table row with that name adds its rewards; without one
// the letter brings none from the table.
PBServerMailModel& Mailbox::Add(Member& member, const std::string& name,
                                const std::vector<std::string>& values) {
    PBServerMailModel& letter = *member.add_letters();
    letter.set__id(fmt::format("letter{:016x}", m_world.roll()));
    letter.set_date(ToText(m_world.now()));
    for (const auto& entry : m_content.Get<PBServerLetterDatabase>().configs_map()) {
        const auto& row = entry.value();
        if (row.lettername() != name) continue;
        for (const Reward& reward : ReadAwards(row.awardtypes(), row.awarditemids(), row.awarditemnums()))
            *letter.add_rewards() = reward;
    }
    LetterWords& words = *member.add_letter_words();
    words.set_letter_id(letter._id());
    words.set_name(name);
    words.mutable_values()->Assign(values.begin(), values.end());
    return letter;
}

void Mailbox::Post(Member& member, const std::string& name, const std::vector<std::string>& values,
                   const std::vector<Reward>& rewards) {
    PBServerMailModel& letter = Add(member, name, values);
    for (const Reward& reward : rewards) *letter.add_rewards() = reward;
}
void Mailbox::Post(Member& member, const std::string& name, const std::vector<std::string>& values,
                   const std::string& kind, const std::string& guildId) {
    PBServerMailModel& letter = Add(member, name, values);
    letter.set_type(kind);
    if (!guildId.empty()) letter.mutable_guild()->set__id(guildId);
}

// Works on a copy, so the stored letter stays without text. For follower_reward the title comes
// from letter.follower_reward.title and the body from letter.follower_reward. A letter without
// words goes out as it is.
PBServerMailModel Mailbox::Write(const Member& member, const PBServerMailModel& letter) const {
    PBServerMailModel written = letter;
    const LetterWords* words = FindNote(&member.letter_words(), letter._id());
    if (!words) return written;
    const std::string &language = member.record().langauage(), key = "letter." + words->name();
    written.set_title(Fill(m_words.Get(key + ".title", language), words->values()));
    written.set_description(Fill(m_words.Get(key, language), words->values()));
    return written;
}

void Mailbox::PostWhatIsDue(Member& member) {
    EraseIf(member.mutable_letters(), [now = m_world.now()](const PBServerMailModel& letter) {
        return now - ToTime(letter.date()) >= KEPT;
    });
    ForgetLostLetters(member.mutable_payments(), member);
    ForgetLostLetters(member.mutable_letter_words(), member);
    for (const Sender& sender : m_senders) sender(member);
}

// Letters of the very second of the last check come again, or one that was posted right after it would be
// lost. The game knows its letters by their ids.
Outcome Mailbox::Get(const Caller& caller, const MailGetRequest& request, Payload& payload) {
    if (!caller.member) return Answers::NotSignedIn();
    Member& member = *caller.member;
    PostWhatIsDue(member);
    auto& reply = *payload.mutable_mailget();
    const Time now = m_world.now(), lastCheck = ToTime(request.lastmailchecktime());
    reply.set_lastmailchecktime(ToText(now));
    for (const PBServerMailModel& letter : member.letters()) {
        const LetterPayment* payment = FindPayment(member, letter._id());
        const bool isPaid = IsPaid(letter, payment, caller.deviceId);
        // A letter deleted here stays hidden only while it counts as paid for the asking device;
        // after the payment was taken back it can show again.
        if (ToTime(letter.date()) < lastCheck || (isPaid && payment && payment->is_deleted())) continue;
        *reply.add_mails() = Write(member, letter);
        // The stored flag doesn't say on which device the letter was collected; the game must hear
        // how it stands on this one.
        reply.mutable_mails()->rbegin()->set_collected(isPaid);
    }
    // One past now, since the login takes a letter at or after this mark for unread, and those of
    // this second have just been delivered.
    member.set_last_mail_check(ToNumber(now) + 1);
    return Yes();
}

// The game grants what a letter brings. It asks again when an answer is lost, and must then hear the same.
Outcome Mailbox::Collect(const Caller& caller, const MailCollectRequest& request, Payload&) {
    if (!caller.member) return Answers::NotSignedIn();
    for (PBServerMailModel& letter : *caller.member->mutable_letters()) {
        if (letter._id() != request.mailid()) continue;
        LetterPayment* payment = FindPayment(*caller.member, letter._id());
        // Already paid here, or held by the save: the answer is still yes, and nothing changes. An
        // unknown id gets the same yes.
        if (IsPaid(letter, payment, caller.deviceId)) break;
        letter.set_collected(true);
        if (!payment) payment = caller.member->add_payments();
        payment->set_letter_id(letter._id());
        payment->add_device_ids(caller.deviceId);
        payment->set_is_deleted(false);  // it may have come back
    }
    return Yes();
}

Outcome Mailbox::Delete(const Caller& caller, const MailDeleteRequest& request, Payload&) {
    if (!caller.member) return Answers::NotSignedIn();
    EraseIf(caller.member->mutable_letters(), [&](const PBServerMailModel& letter) {
        if (letter._id() != request.mailid()) return false;
        LetterPayment* payment = FindPayment(*caller.member, letter._id());
        // Collected here but not yet stored, a letter is only marked, so that it can come back if
        // the device loses its game. In the other cases it goes at once.
        if (!payment || payment->is_saved() || !IsPaid(letter, payment, caller.deviceId)) return true;
        payment->set_is_deleted(true);
        return false;
    });
    return Yes();
}

}  // namespace server
