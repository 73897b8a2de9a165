#include "mail/mail_message_controller.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/badge_rule.h"
#include "app/date_time_util.h"
#include "app/message_center.h"
#include "gear/gear_controller.h"
#include "mail/mail_model.h"
#include "net/api_manager.h"
#include "net/outcome.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/game_actions.h"
#include "player/reward.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/messages.pb.h"
#include "quests/pass_controller.h"
#include "runes/rune_controller.h"

namespace game {
namespace {

constexpr double NEVER = -1;
constexpr ApiCall GET_QUIETLY = APIManager::Request_MailGet.Quietly();

void TellSuccess(MessageType type) {
    BadgeRule::Refresh(BadgeType::Home_Button_Email);
    MessageCenter::SendMessage(TypableMessage(type));
}

// The server's form of a date, always universal.
std::string WriteCheckTime(double seconds) {
    return DateTimeUtil::UnixTimeStampToDateTimeUTC(seconds).ToString("yyyy-MM-ddTHH:mm:ss.fff") + "0000Z";
}

}  // namespace

void MailMessageController::Init() {
    const DateTime lastLook =
        DateTimeUtil::UnixTimeStampToDateTimeUTC(model().flagModel.records_lastRequestMailTime);
    for (const Mail& mail : GetStored())
        if (!mail->collected && DateTime::FromBinary(mail->dateBinary).ToUniversalTime() > lastLook)
            model().flagModel.showNew_Mail = true;
    MessageCenter::AddListener(MessageType::Day_Changed,
                               MessageEvent::To<&MailMessageController::OnDayChanged>(this));
    MessageCenter::AddListener(MessageType::Model_MemberUpdate_UserLanguageSuccessed,
                               MessageEvent::To<&MailMessageController::OnLanguageChanged>(this));
}

MailMessageController::Mails& MailMessageController::GetStored() {
    if (m_isLoaded) return m_mails;
    m_isLoaded = true;
    UserRows rows(player().UserId());
    LoadList<DBMailModel>(m_mails, rows);
    for (const Mail& mail : Mails(m_mails))
        if (mail->IsOldAt(AppClock::UtcNow())) Forget(mail);
    return m_mails;
}

void MailMessageController::SaveAll() { SaveRows(model(), m_mails); }

MailMessageController::Mails MailMessageController::GetMails() {
    Mails mails = GetStored();
    std::ranges::stable_sort(mails, {}, [](const Mail& mail) {
        const DateTime posted = DateTime::FromBinary(mail->dateBinary).ToUniversalTime();
        return std::pair(mail->collected, -posted.Ticks());
    });
    return mails;
}

MailMessageController::Mail MailMessageController::FindMail(const std::string& id) {
    const Mails& mails = GetStored();
    const auto found = std::ranges::find(mails, id, [](const Mail& mail) { return mail->id; });
    return found == mails.end() ? nullptr : *found;
}

void MailMessageController::Forget(const Mail& mail) {
    DeleteRow(model(), *mail);
    std::erase(m_mails, Mail(mail));
}

// ---------------------------------------------------------------------------------------------- new letters

void MailMessageController::RequestGetMails() { Fetch(APIManager::Request_MailGet, Mark::Never); }

void MailMessageController::OnDayChanged(Message&) { Fetch(GET_QUIETLY, Mark::WhenThereAreNew); }

// The server writes each letter in the language that it has just heard of.
void MailMessageController::OnLanguageChanged(Message&) {
    m_areInOldLanguage = true;
    Fetch(GET_QUIETLY, Mark::WhenThereAreNew);
}

// Without any letter he asks for all of them: he may have lost them with an older save.
void MailMessageController::Fetch(const ApiCall& call, Mark mark) {
    marchlit::protobuf::MailGetRequest request;
    const bool needsAll = GetStored().empty() || m_areInOldLanguage;
    request.set_lastmailchecktime(
        WriteCheckTime(needsAll ? NEVER : model().flagModel.records_lastRequestMailTime));
    call(request, [mark, self = engine::Ref<MailMessageController>(this)](const Response& response) {
        if (!self) return;
        if (!response.isSuccess || !response.data)
            return TellOutcome(MessageType::Mail_Request_Get_Failed, response);
        self->Merge(response.data->mailget(), mark);
        TellSuccess(MessageType::Mail_Request_Get_Success);
    });
}

// Of a letter that he has already only the words are new: he may have collected it just now.
void MailMessageController::Merge(const marchlit::protobuf::MailGetResponseData& answer, Mark mark) {
    const SaveScope scope(player().UserId());
    m_areInOldLanguage = false;
    const DateTime checked = DateTime::ParseOrMin(answer.lastmailchecktime()).ToUniversalTime();
    for (const auto& record : answer.mails()) {
        if (record._id().empty()) continue;
        if (const Mail known = FindMail(record._id())) {
            if (known->TakeWords(record)) SaveRow(model(), *known);
            continue;
        }
        const auto mail = std::make_shared<MailModel>(record);
        if (mail->IsOldAt(checked)) continue;
        m_mails.push_back(mail);
        SaveRow(model(), *mail);
        if (mark == Mark::WhenThereAreNew && !mail->collected) model().flagModel.showNew_Mail = true;
    }
    for (const Mail& mail : Mails(m_mails))
        if (mail->IsOldAt(checked)) Forget(mail);
    if (mark == Mark::WhenThereAreNew) return;  // he hasn't looked yet
    model().flagModel.records_lastRequestMailTime = DateTimeUtil::ToUnixTimestamp(checked);
    STORED_FLAGS.save(model());
}

// ----------------------------------------------------------------------------------------------- collecting

bool MailMessageController::CheckCollectEnable(const MailModel& mail) const {
    const auto refuse = [](const char* key) {
        ShowTips(key);
        return false;
    };
    const auto rewards = mail.GetRewards();
    const auto count = [&](int32_t type) {
        return int32_t(std::ranges::count(rewards, type, [](const auto& reward) { return reward.type; }));
    };
    // A bag may hold too much: that concerns only those letters that bring something for it.
    const int32_t gears = count(RewardTypeIdentifies::GEAR_TYPE),
                  runes = count(RewardTypeIdentifies::RUNE_TYPE);
    if ((gears > 0 && !player<GearController>().CheckGearPackageAwable(gears)) ||
        (runes > 0 && !player<RuneController>().IsAddableIntoPackage(runes)))
        return refuse("rpg.common.package.full");
    // Between two seasons there is nothing that the second row of gifts could be opened for.
    if (count(RewardTypeIdentifies::PASS_VIP) > 0 && !player<PassController>().IsValid())
        return refuse("pass.tip.notValid");
    return true;
}

void MailMessageController::RequestCollectMail(const std::string& id) {
    const Mail mail = FindMail(id);
    if (!mail || !mail->HasRewardsLeft() || !CheckCollectEnable(*mail)) return;
    marchlit::protobuf::MailCollectRequest request;
    request.set_mailid(id);
    player<GameActions>().Send(
        APIManager::Request_MailCollect, request,
        [id, self = engine::Ref<MailMessageController>(this)](const Response& response) {
            if (!self) return;
            if (!response.isSuccess) return TellOutcome(MessageType::Mail_Request_Collect_Failed, response);
            // By now another letter may have filled the bag: this one waits, and can be asked for again.
            if (const Mail held = self->FindMail(id); held && held->HasRewardsLeft()) {
                if (!self->CheckCollectEnable(*held)) return;
                self->Collect(*held);
            }
            TellSuccess(MessageType::Mail_Request_Collect_Success);
        });
}

void MailMessageController::Collect(MailModel& mail) {
    const SaveScope scope(player().UserId());
    mail.collected = true;
    for (const MailRewardModel& reward : mail.GetRewards()) player<Rewards>().CollectRewards(reward);
    SaveRow(model(), mail);
}

void MailMessageController::RequestDeleteMail(const std::string& id) {
    marchlit::protobuf::MailDeleteRequest request;
    request.set_mailid(id);
    APIManager::Request_MailDelete(
        request, [id, self = engine::Ref<MailMessageController>(this)](const Response& response) {
            if (!self) return;
            if (!response.isSuccess) return TellOutcome(MessageType::Mail_Request_Delete_Failed, response);
            if (const Mail held = self->FindMail(id)) self->Forget(held);
            MessageCenter::SendMessage(TypableMessage(MessageType::Mail_Request_Delete_Success));
        });
}

}  // namespace game
