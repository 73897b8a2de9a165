#include "app/json_lists.h"

#include <nlohmann/json.hpp>

namespace game {
namespace {

template <class T>
std::vector<T> ReadList(const std::string& text) {
    std::vector<T> list;
    const auto array = nlohmann::json::parse(text, nullptr, false);
    if (!array.is_array()) return list;
    for (const auto& element : array) {
        if (std::is_same_v<T, std::string> ? element.is_string() : element.is_number_integer()) {
            list.push_back(element.template get<T>());
        }
    }
    return list;
}

template <class T>
std::string WriteList(const std::vector<T>& list) {
    return nlohmann::json(list).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace

std::string WriteJsonIds(const std::vector<int32_t>& ids) { return WriteList(ids); }
std::vector<int32_t> ReadJsonIds(const std::string& text) { return ReadList<int32_t>(text); }
std::string WriteJsonTexts(const std::vector<std::string>& texts) { return WriteList(texts); }
std::vector<std::string> ReadJsonTexts(const std::string& text) { return ReadList<std::string>(text); }

}  // namespace game
