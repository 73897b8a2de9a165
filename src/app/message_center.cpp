#include "app/message_center.h"

#include <string>
#include <unordered_map>

#include "engine/base/event.h"
#include "engine/base/static_state.h"

namespace game {
namespace {

struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
};

using Listeners = engine::Event<Message&>;

bool s_isInited = false;

// Names are never taken out again: a dispatch may be running on their listeners.
std::unordered_map<std::string, Listeners, NameHash, std::equal_to<>>& Table() {
    static std::unordered_map<std::string, Listeners, NameHash, std::equal_to<>> table;
    return table;
}

Listeners* Find(std::string_view name) {
    const auto found = Table().find(name);
    return found == Table().end() ? nullptr : &found->second;
}

const engine::StaticState s_messageCenterState(engine::StaticState::OfProcess,
                                               &MessageCenter::RemoveAllListeners);

}  // namespace

void MessageCenter::Init() {
    RemoveAllListeners();
    s_isInited = true;
}

bool MessageCenter::IsInited() { return s_isInited; }

void MessageCenter::AddListener(MessageType messageType, const MessageEvent& messageEvent) {
    AddListener(MessageTypeExtension::ToNameString(messageType), messageEvent);
}

void MessageCenter::AddListener(std::string_view messageName, const MessageEvent& messageEvent) {
    s_isInited = true;
    Listeners* listeners = Find(messageName);
    if (!listeners) listeners = &Table()[std::string(messageName)];
    listeners->Add(messageEvent);
}

void MessageCenter::RemoveListener(MessageType messageType, const MessageEvent& messageEvent) {
    RemoveListener(MessageTypeExtension::ToNameString(messageType), messageEvent);
}

void MessageCenter::RemoveListener(std::string_view messageName, const MessageEvent& messageEvent) {
    s_isInited = true;
    if (Listeners* listeners = Find(messageName)) listeners->Remove(messageEvent);
}

void MessageCenter::RemoveListener(const void* target) {
    s_isInited = true;
    for (auto& [name, listeners] : Table()) listeners.RemoveObject(target);
}

void MessageCenter::RemoveAllListeners() {
    s_isInited = true;
    for (auto& [name, listeners] : Table()) listeners.RemoveAll();
}

bool MessageCenter::CheckListenerRegisted(MessageType type, const MessageEvent& messageEvent) {
    const Listeners* listeners = Find(MessageTypeExtension::ToNameString(type));
    return listeners && listeners->Contains(messageEvent);
}

void MessageCenter::DispatchMessage(Message& message) {
    s_isInited = true;
    if (Listeners* listeners = Find(message.Name)) listeners->Invoke(message);
}

}  // namespace game
