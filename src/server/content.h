#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>

namespace google::protobuf {
class Message;
}

namespace server {

// The tables that the server needs, as the packer wrote them: files of a folder, named after their messages.
// Each is read when it is first asked for. One that is missing or damaged is empty.
class Content {
  public:
    explicit Content(std::filesystem::path folder);
    ~Content();

    template <class Database>
    const Database& Get() const {
        return static_cast<const Database&>(Read(Database::default_instance()));
    }
    // Finds a row by its id; nullptr when there is none.
    template <class Database>
    auto* Find(int id) const {
        for (const auto& entry : Get<Database>().configs_map())
            if (entry.key() == id) return &entry.value();
        return decltype(&Get<Database>().configs_map(0).value())(nullptr);
    }

  private:
    const google::protobuf::Message& Read(const google::protobuf::Message& type) const;

    std::filesystem::path m_folder;
    mutable std::map<std::string, std::unique_ptr<google::protobuf::Message>> m_tables;
};

// The value at a position of a column that holds a list; 0 when it has none there.
template <class Entries>
auto ValueAt(const Entries& entries, int position) {
    for (const auto& entry : entries)
        if (entry.key() == position) return entry.value();
    return decltype(entries.Get(0).value())();
}

}  // namespace server
