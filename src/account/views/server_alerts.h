#pragma once

namespace marchlit::protobuf {
class MemberCheckServersResponseData;
}

namespace game {

// Lets the player move to another server. The reply says where he has been before.
void OpenServerDetail(const marchlit::protobuf::MemberCheckServersResponseData& reply);

// Tells him that the game ends now, and begins on the other server when he next opens it.
void SelectOtherServerComplete();

}  // namespace game
