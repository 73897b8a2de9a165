#pragma once
#include <functional>
#include <memory>
#include <string>

#include "net/http_request.h"

namespace marchlit::protobuf {
class APIResponseData;
}

namespace game {

// What became of a call. Only a success has changed anything on the server.
struct Response {
    // Something came back that could be read: what follows are the server's own words.
    bool isAnswered = false;
    bool isSuccess = false;
    int errorCode = 0;
    std::string errorMessage;
    HTTPRequestError errorType = HTTPRequestError::NONE;

    // The reply's payload; nothing when the reply had none, which isn't the same as an empty one. Include
    // "proto/messages.pb.h" to read it.
    std::shared_ptr<const marchlit::protobuf::APIResponseData> data;
    // The body of a reply that is no protobuf message.
    std::string body;
};

using ResponseCallback = std::function<void(const Response&)>;

}  // namespace game
