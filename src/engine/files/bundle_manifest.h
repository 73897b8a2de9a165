#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

namespace engine {

// What the packer knows of all bundles together: which others each one needs, and where every sprite lies, so
// that a page template can name a sprite alone.
struct BundleManifest {
    struct SpritePlace {
        std::string bundle;
        std::string sheet;
    };
    std::map<std::string, std::vector<std::string>, std::less<>> dependencies;  // complete, in loading order
    std::map<std::string, SpritePlace, std::less<>> sprites;

    std::string ToText() const;
    static Result<BundleManifest> FromText(std::string_view text);
};

}  // namespace engine
