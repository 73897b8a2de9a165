#include "server/content.h"

#include "server/files.h"

namespace server {

using google::protobuf::Message;

Content::Content(std::filesystem::path folder) : m_folder(std::move(folder)) {}
Content::~Content() = default;

const Message& Content::Read(const Message& type) const {
    std::unique_ptr<Message>& table = m_tables[type.GetDescriptor()->name()];
    if (table) return *table;
    table.reset(type.New());
    const auto bytes = ReadFile(m_folder / (type.GetDescriptor()->name() + ".bytes"));
    if (bytes && !table->ParseFromString(*bytes)) table->Clear();
    return *table;
}

}  // namespace server
