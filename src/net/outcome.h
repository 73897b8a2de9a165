#pragma once
#include "app/message_type.h"

namespace game {

class Message;
struct Response;

// Lets a message tell what became of a call: "errorCode", "errorMessage" and "errorType".
Message& AddOutcome(Message& message, const Response& response);
// Sends one that tells nothing else.
void TellOutcome(MessageType type, const Response& response);

}  // namespace game
