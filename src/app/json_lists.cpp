/*
 * Turns lists of ids and texts into JSON arrays and back. The readers keep the order but pass over
 * unsuitable elements, so positions may differ from those in the stored text.
 */
#include "app/json_lists.h"

#include "engine/base/json.h"

namespace game {

using engine::Json;

std::string WriteJsonIds(const std::vector<int32_t>& ids) {
    return Json(Json::List(ids.begin(), ids.end())).Write();
}

std::vector<int32_t> ReadJsonIds(const std::string& text) {
    std::vector<int32_t> ids;
    // The range is checked before the cast: 3000000000 is left out instead of turning into another
    // id.
    for (const Json& id : Json::Parse(text).Elements())
        if (id.IsWhole() && std::in_range<int32_t>(id.Whole())) ids.push_back(int32_t(id.Whole()));
    return ids;
}

std::string WriteJsonTexts(const std::vector<std::string>& texts) {
    return Json(Json::List(texts.begin(), texts.end())).Write();
}

std::vector<std::string> ReadJsonTexts(const std::string& text) {
    std::vector<std::string> texts;
    for (const Json& each : Json::Parse(text).Elements())
        if (each.IsText()) texts.push_back(each.Text());
    return texts;
}

}  // namespace game
