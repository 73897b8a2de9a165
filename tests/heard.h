#pragma once
#include <algorithm>
#include <initializer_list>
#include <string>
#include <vector>

#include "app/message_center.h"
#include "engine/base/trackable.h"

namespace game {

// Keeps what the game tells on its bus from now on, as long as it lives:
//
//   const Heard heard{MessageType::UpdateTech, MessageType::UpdateBadge};
//   talents().UpgradeTechModel(10201);
//   EXPECT_THAT(heard.GetNames(), ElementsAre("UpdateTech", "UpdateBadge"));
class Heard : public engine::Trackable {
  public:
    Heard(std::initializer_list<MessageType> types) {
        for (const MessageType type : types)
            MessageCenter::AddListener(type, MessageEvent::To<&Heard::OnMessage>(this));
    }

    // In the order in which they came.
    std::vector<std::string> GetNames() const {
        std::vector<std::string> names;
        for (const Message& message : m_messages) names.emplace_back(message.Name);
        return names;
    }
    int Count(MessageType type) const {
        return int(std::ranges::count(m_messages, MessageTypeExtension::ToNameString(type), &Message::Name));
    }
    // The last one of this type; nothing when there was none.
    const Message* Find(MessageType type) const {
        const auto found =
            std::find_if(m_messages.rbegin(), m_messages.rend(), [type](const Message& message) {
                return message.Name == MessageTypeExtension::ToNameString(type);
            });
        return found == m_messages.rend() ? nullptr : &*found;
    }
    void Clear() { m_messages.clear(); }

  private:
    void OnMessage(Message& message) { m_messages.push_back(message); }

    std::vector<Message> m_messages;
};

}  // namespace game
