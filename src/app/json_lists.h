#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace game {

// Lists that stored rows keep as a JSON array, "[90101,90102]". Reading skips elements of another type; a
// damaged text gives an empty list.
std::string WriteJsonIds(const std::vector<int32_t>& ids);
std::vector<int32_t> ReadJsonIds(const std::string& text);
std::string WriteJsonTexts(const std::vector<std::string>& texts);
std::vector<std::string> ReadJsonTexts(const std::string& text);

}  // namespace game
