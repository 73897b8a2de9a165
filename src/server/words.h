#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace server {

// What the server says to players, each in his language: the table "server" of the texts, as the packer wrote
// it.
class Words {
  public:
    explicit Words(const std::filesystem::path& contentFolder);

    // `language` is a code such as "ja"; English where there are no words in it. What is no key comes back as
    // it is.
    std::string Get(const std::string& key, const std::string& language) const;

  private:
    std::map<std::string, std::map<std::string, std::string>> m_texts;  // by language, then by key
};

}  // namespace server
