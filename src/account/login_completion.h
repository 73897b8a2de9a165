#pragma once

namespace marchlit::protobuf {
class MemberLoginResponseData;
}

namespace game {

// Takes over what a login tells beside the player's state: his letters, his last backup, his guild's coins.
void OnLoginComplete(const marchlit::protobuf::MemberLoginResponseData& login);

}  // namespace game
