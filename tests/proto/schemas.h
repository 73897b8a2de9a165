#pragma once
#include <google/protobuf/descriptor.h>

#include <filesystem>
#include <vector>

namespace game {

// The messages that stand on their own in the schema files, those of the config tables included.
inline std::vector<const google::protobuf::Descriptor*> GetAllMessages() {
    std::vector<const google::protobuf::Descriptor*> messages;
    const std::filesystem::path folder = std::filesystem::path(CONTENT_FOLDER) / "../../proto";
    for (const auto& file : std::filesystem::directory_iterator(folder.lexically_normal())) {
        const auto* schema = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(
            "proto/" + file.path().filename().string());
        for (int i = 0; schema && i < schema->message_type_count(); ++i)
            messages.push_back(schema->message_type(i));
    }
    return messages;
}

}  // namespace game
