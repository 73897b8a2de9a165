#include "engine/files/bundle_manifest.h"

#include <nlohmann/json.hpp>

namespace engine {

using Json = nlohmann::json;

std::string BundleManifest::ToText() const {
    Json text = {{"bundles", dependencies}, {"sprites", Json::object()}};
    for (const auto& [name, place] : sprites) text["sprites"][name] = {place.bundle, place.sheet};
    return text.dump(1);
}

Result<BundleManifest> BundleManifest::FromText(std::string_view text) {
    const Json json = Json::parse(text, nullptr, false);
    const Error error{"the bundle manifest is damaged"};
    if (!json.is_object() || !json.contains("bundles") || !json.contains("sprites")) return error;
    BundleManifest manifest;
    for (const auto& [bundle, needed] : json["bundles"].items()) {
        if (!needed.is_array()) return error;
        std::vector<std::string>& list = manifest.dependencies[bundle];
        for (const Json& name : needed) {
            if (!name.is_string()) return error;
            list.push_back(name);
        }
    }
    for (const auto& [sprite, place] : json["sprites"].items()) {
        if (!place.is_array() || place.size() != 2 || !place[0].is_string() || !place[1].is_string())
            return error;
        manifest.sprites[sprite] = {place[0], place[1]};
    }
    return manifest;
}

}  // namespace engine
