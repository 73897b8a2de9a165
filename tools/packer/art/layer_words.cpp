#include "packer/art/layer_words.h"

#include <sstream>

#include "engine/base/text_values.h"

namespace packer {

LayerWords::LayerWords(std::string_view text) {
    std::istringstream stream{std::string(text)};
    for (std::string word; stream >> word;) {
        const size_t equals = word.find('=');
        if (equals == std::string::npos)
            m_words.push_back(word);
        else
            m_settings[word.substr(0, equals)] = word.substr(equals + 1);
    }
}

std::string LayerWords::Next(std::string_view meaning) {
    if (!HasNext()) Fail(fmt::format("{} is missing", meaning));
    return NextOr("");
}

std::string LayerWords::NextOr(std::string_view fallback) {
    return HasNext() ? m_words[m_next++] : std::string(fallback);
}

float LayerWords::Number(const std::string& name, float fallback) {
    const auto found = m_settings.find(name);
    if (found == m_settings.end()) return fallback;
    const auto value = engine::ReadNumber<float>(found->second);
    if (!value) Fail(fmt::format("{} is no number: \"{}\"", name, found->second));
    m_settings.erase(found);
    return value.value_or(fallback);
}

void LayerWords::Fail(std::string message) {
    if (m_fault.empty()) m_fault = std::move(message);
}

std::string LayerWords::Finish() {
    if (HasNext()) Fail(fmt::format("\"{}\" has no meaning here", m_words[m_next]));
    if (!m_settings.empty())
        Fail(fmt::format("\"{}\" is no setting of this layer", m_settings.begin()->first));
    return m_fault;
}

}  // namespace packer
