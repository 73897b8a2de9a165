#include "server/answers.h"

#include "proto/messages.pb.h"
#include "server/members.h"

namespace server {

void Refuse(marchlit::protobuf::APIResponse& response, const Outcome& reason) {
    response.set_issuccess(false);
    response.set_errorcode(reason.errorCode);
    response.set_errormessage(reason.errorMessage);
}

Outcome Answers::NotSignedIn() { return {ErrorCode::InvalidToken, "Please sign in again."}; }
Outcome Answers::NotReadable() { return {ErrorCode::MissingParameter, "The request can't be read."}; }

void Answers::Answer(const Call& call, marchlit::protobuf::APIResponse& response) const {
    response.set_issuccess(true);
    Payload& payload = *response.mutable_data();
    const auto answer = m_answers.find(call.path);
    if (answer == m_answers.end()) return;
    const Outcome outcome = answer->second(m_members.FindCaller(call), call.body, payload);
    if (outcome.IsYes()) return;
    payload.Clear();
    Refuse(response, outcome);
}

}  // namespace server
