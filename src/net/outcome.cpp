#include "net/outcome.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "net/response.h"

namespace game {

Message& AddOutcome(Message& message, const Response& response) {
    return message.Add(Identifies::ERROR_CODE, response.errorCode)
        .Add(Identifies::ERROR_MESSAGE, response.errorMessage)
        .Add(Identifies::ERROR_TYPE, response.errorType);
}

void TellOutcome(MessageType type, const Response& response) {
    TypableMessage message(type);
    MessageCenter::SendMessage(AddOutcome(message, response));
}

}  // namespace game
