#pragma once

namespace game {

class Message;

// Shows what a chest of skins held, as Shop_OpenChest_Success tells it.
void OpenSkinAward(const Message& message);

}  // namespace game
