#pragma once
#include <string_view>

#include "engine/base/result.h"

namespace google::protobuf {
class Message;
}  // namespace google::protobuf

namespace game {

// Reads a record that came from outside: a server's reply, a cloud save, another player's team. What this
// version doesn't know is dropped, so that it isn't written back as if it still held. Texts are mended where
// they aren't UTF-8.
engine::Result<void> Parse(std::string_view bytes, google::protobuf::Message& record);

}  // namespace game
