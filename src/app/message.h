#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <utility>

#include "app/item_map.h"
#include "app/message_type.h"

namespace game {

// What is told on the message bus: a name, perhaps who says it, and named items.
class Message : public ItemMap {
  public:
    // The name is a constant: the message keeps no copy of it.
    explicit Message(std::string_view name, const void* sender = nullptr) : Name(name), Sender(sender) {}
    // A text made on the spot would be gone before the name is read.
    template <std::same_as<std::string> Text>
    explicit Message(Text&& name, const void* sender = nullptr) = delete;

    std::string_view Name;
    const void* Sender;

    // Stores or overwrites an item. Returns the message, so that items can be lined up.
    template <class T>
    Message& Add(std::string_view key, T&& value) {
        Set(key, std::forward<T>(value));
        return *this;
    }
};

// A message named after its type: what nearly everybody sends.
class TypableMessage : public Message {
  public:
    explicit TypableMessage(MessageType type, const void* sender = nullptr)
        : Message(MessageTypeExtension::ToNameString(type), sender) {}
};

}  // namespace game
