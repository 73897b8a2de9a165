#include "server/words.h"

#include "proto/server_config.pb.h"
#include "server/files.h"

namespace server {

Words::Words(const std::filesystem::path& contentFolder) {
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(contentFolder / "texts", none)) {
        Torvane::Game::PBServerTexts packed;
        packed.ParseFromString(ReadFile(entry.path()).value_or(""));
        for (const auto& text : packed.texts()) m_texts[entry.path().stem()][text.key()] = text.value();
    }
}

std::string Words::Get(const std::string& key, const std::string& language) const {
    for (const std::string& spoken : {language, std::string("en")}) {
        const auto texts = m_texts.find(spoken);
        if (texts == m_texts.end()) continue;
        if (const auto text = texts->second.find(key); text != texts->second.end()) return text->second;
    }
    return key;
}

}  // namespace server
