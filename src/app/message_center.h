#pragma once
#include <string_view>

#include "app/message.h"
#include "engine/base/delegate.h"

namespace game {

using MessageEvent = engine::Delegate<void(Message&)>;

// The one channel by which the parts of the game tell each other that something has happened:
//   MessageCenter::AddListener(MessageType::Day_Changed, MessageEvent::To<&HomeMap::OnDayChanged>(this));
//   MessageCenter::SendMessage(TypableMessage(MessageType::UpdateBadge, this).Add("BadgeID", 13));
// Every listener has been called when SendMessage returns, in the order in which they were added, and all see
// the same message. Changes of the listeners during a dispatch count from the next message on. Listeners
// whose object is gone are forgotten. For the main thread only.
class MessageCenter {
  public:
    // Drops every listener: each start and each relaunch of the app begins with an empty bus.
    static void Init();
    static bool IsInited();

    static void AddListener(MessageType messageType, const MessageEvent& messageEvent);
    static void AddListener(std::string_view messageName, const MessageEvent& messageEvent);
    static void RemoveListener(MessageType messageType, const MessageEvent& messageEvent);
    static void RemoveListener(std::string_view messageName, const MessageEvent& messageEvent);
    // Drops everything that this object listens to. Pass it as the type with which it was added.
    static void RemoveListener(const void* target);
    static void RemoveAllListeners();
    static bool CheckListenerRegisted(MessageType type, const MessageEvent& messageEvent);

    static void SendMessage(Message& message) { DispatchMessage(message); }
    static void SendMessage(Message&& message) { DispatchMessage(message); }
    static void DispatchMessage(Message& message);
};

}  // namespace game
