#include "player/paid_calls.h"

#include <algorithm>
#include <map>

#include "app/message_center.h"
#include "net/outcome.h"
#include "player/stored_rows.h"

namespace game {
namespace {

// By their names.
std::map<std::string, const PaidCall*>& GetCalls() {
    static std::map<std::string, const PaidCall*> s_calls;
    return s_calls;
}

}  // namespace

PaidCall::PaidCall(const char* name, const AnnouncedCall& call, Ask ask, Take take)
    : m_name(name), m_call(call), m_ask(std::move(ask)), m_take(std::move(take)) {
    GetCalls()[name] = this;
}

void PaidCalls::Init() {
    MessageCenter::AddListener(MessageType::Model_LoginFlow_LoginSuccessed,
                               MessageEvent::To<&PaidCalls::OnLogin>(this));
}

std::vector<DBPaidCall>& PaidCalls::GetOpen() {
    if (!std::exchange(m_isLoaded, true)) m_open = UserRows(player().UserId()).All<DBPaidCall>();
    return m_open;
}

void PaidCalls::Keep(const DBPaidCall& asked) {
    GetOpen().push_back(asked);
    (void)DBController::UpdateOrInsert(player().UserId(), asked);
}

void PaidCalls::SaveAll() { (void)DBController::UpdateOrInsertAll(player().UserId(), m_open); }

void PaidCalls::AskAgain() {
    for (const DBPaidCall& asked : std::vector(GetOpen())) Ask(asked, false, {});
}

void PaidCalls::Ask(const DBPaidCall& asked, bool showLoading, std::function<void()> onTaken) {
    const auto call = GetCalls().find(asked.name);
    if (call == GetCalls().end()) return;
    call->second->m_ask(asked.request, showLoading,
                        [self = engine::Ref(this), call = call->second, asked,
                         onTaken = std::move(onTaken)](const Response& response) {
                            if (self && self->TakeAnswer(*call, asked, response) && onTaken) onTaken();
                        });
}

// True when the phone has done its share just now.
bool PaidCalls::TakeAnswer(const PaidCall& call, const DBPaidCall& asked, const Response& response) {
    const auto open = std::ranges::find(GetOpen(), asked.id, &DBPaidCall::id);
    if (open == GetOpen().end()) return false;  // it was asked twice, and the other answer came first
    const SaveScope scope(player().UserId());
    if (response.isAnswered) {
        m_open.erase(open);
        (void)DBController::Delete(player().UserId(), asked);
    }
    player<AnnouncedCalls>().Announce(call.m_call, [&](const PaidCall::Answer& answer, Message& success) {
        return call.m_take(player(), asked.request, answer, success);
    })(response);
    return response.isSuccess;
}

}  // namespace game
