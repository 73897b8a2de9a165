#include "server/answers.h"

#include "proto/messages.pb.h"
#include "server/members.h"
#include "server/words.h"

namespace server {

void Refuse(marchlit::protobuf::APIResponse& response, const Outcome& reason) {
    response.set_issuccess(false);
    response.set_errorcode(reason.errorCode);
    response.set_errormessage(reason.errorMessage);
}

Outcome Answers::NotSignedIn() { return {ErrorCode::InvalidToken, "no.token"}; }
Outcome Answers::NotReadable() { return {ErrorCode::MissingParameter, "no.request"}; }

void Answers::Answer(const Call& call, marchlit::protobuf::APIResponse& response) const {
    response.set_issuccess(true);
    Payload& payload = *response.mutable_data();
    const auto answer = m_answers.find(call.path);
    if (answer == m_answers.end()) return;
    const Caller caller = m_members.FindCaller(call);
    const Outcome outcome = answer->second(caller, call.body, payload);
    if (outcome.IsYes()) return;
    payload.Clear();
    Refuse(response, {outcome.errorCode, m_words.Get(outcome.errorMessage, caller.language)});
}

}  // namespace server
