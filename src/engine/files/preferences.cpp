#include "engine/files/preferences.h"

#include <fmt/format.h>

#include <map>

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/files/whole_file.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// The values of one data folder. Tests bring folders of their own.
struct Values {
    fs::path file;
    std::map<std::string, std::string> byName;
};

// The next save would write over what may still be mended by hand, the device's id among it.
void SetAside(const fs::path& path) {
    const fs::path damaged = path.parent_path() / "preferences.damaged.json";
    std::error_code error;
    fs::rename(path, damaged, error);
    LogWarning(fmt::format("{} can't be read and begins anew; {}", path.string(),
                           error ? error.message() : "it is kept as " + damaged.filename().string()));
}

Values Read(const fs::path& path) {
    Values values{path, {}};
    std::error_code error;
    if (fs::symlink_status(path, error).type() == fs::file_type::not_found) return values;
    const Result<std::string> text = ReadFile(path);
    const Json json = Json::Parse(text ? *text : "");
    if (!json.IsObject()) {
        SetAside(path);
        return values;
    }
    for (const auto& [name, value] : json.Members()) {
        if (value.IsText()) values.byName[name] = value.Text();
    }
    return values;
}

Values s_values;
const StaticState s_preferencesState(StaticState::OfProcess, s_values);

Values& Current() {
    const fs::path path = Device::Current().facts.dataFolder / "preferences.json";
    if (s_values.file != path) s_values = Read(path);
    return s_values;
}

}  // namespace

std::string Preferences::Get(const std::string& name, const std::string& fallback) {
    const auto& values = Current().byName;
    const auto found = values.find(name);
    return found == values.end() ? fallback : found->second;
}

void Preferences::Set(const std::string& name, const std::string& value) { Current().byName[name] = value; }

Result<void> Preferences::Save() {
    const Values& values = Current();
    if (Device::Current().facts.dataFolder.empty()) return {};
    return WriteFileSafely(values.file,
                           Json(Json::Object(values.byName.begin(), values.byName.end())).Write(4));
}

}  // namespace engine
