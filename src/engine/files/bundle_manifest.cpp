#include "engine/files/bundle_manifest.h"

#include "engine/base/json.h"

namespace engine {

std::string BundleManifest::ToText() const {
    Json::Object bundles, places;
    for (const auto& [bundle, needed] : dependencies)
        bundles[bundle] = Json::List(needed.begin(), needed.end());
    for (const auto& [name, place] : sprites) places[name] = Json::List{place.bundle, place.sheet};
    return Json(Json::Object{{"bundles", std::move(bundles)}, {"sprites", std::move(places)}}).Write(1);
}

Result<BundleManifest> BundleManifest::FromText(std::string_view text) {
    const Json json = Json::Parse(text);
    const Error error{"the bundle manifest is damaged"};
    if (!json["bundles"].IsObject() || !json["sprites"].IsObject()) return error;
    BundleManifest manifest;
    for (const auto& [bundle, needed] : json["bundles"].Members()) {
        if (!needed.IsList()) return error;
        std::vector<std::string>& list = manifest.dependencies[bundle];
        for (const Json& name : needed.Elements()) {
            if (!name.IsText()) return error;
            list.push_back(name.Text());
        }
    }
    for (const auto& [sprite, place] : json["sprites"].Members()) {
        const Json::List& pair = place.Elements();
        if (pair.size() != 2 || !pair[0].IsText() || !pair[1].IsText()) return error;
        manifest.sprites[sprite] = {pair[0].Text(), pair[1].Text()};
    }
    return manifest;
}

}  // namespace engine
