#include "app/settings.h"

#include <fstream>
#include <map>
#include <mutex>
#include <optional>

#include "engine/base/device.h"
#include "engine/base/static_state.h"
#include "engine/base/text_values.h"

namespace game {
namespace {

using Values = std::map<std::string, std::string, std::less<>>;

constexpr const char* FILE_NAME = "settings.ini";

// Lines of "name = value" under [sections], whose names go before a dot. Lines that begin with ; are remarks.
void ReadInto(Values& values, const std::filesystem::path& path) {
    std::ifstream file(path);
    std::string wholeLine, section;
    while (std::getline(file, wholeLine)) {
        const std::string_view line = engine::Trim(wholeLine);
        if (line.empty() || line.front() == ';') continue;
        if (line.front() == '[' && line.back() == ']') {
            section = std::string(line.substr(1, line.size() - 2)) + ".";
            continue;
        }
        const size_t equals = line.find('=');
        if (equals != std::string_view::npos)
            values[section + std::string(engine::Trim(line.substr(0, equals)))] =
                engine::Trim(line.substr(equals + 1));
    }
}

struct State {
    std::mutex mutex;
    std::optional<Values> read;
    Values set;
};
State& GetState() {
    static State s_state;
    return s_state;
}

const engine::StaticState s_settingsState(engine::StaticState::OfProcess, &Settings::Reset);

}  // namespace

std::string Settings::Get(std::string_view name) {
    State& state = GetState();
    const std::scoped_lock lock(state.mutex);
    if (const auto found = state.set.find(name); found != state.set.end()) return found->second;
    if (!state.read) {
        state.read.emplace();
        const engine::DeviceFacts& facts = engine::Device::Current().facts;
        ReadInto(*state.read, facts.builtInFolder / "Resources" / FILE_NAME);
        ReadInto(*state.read, facts.dataFolder / FILE_NAME);
    }
    const auto found = state.read->find(name);
    return found == state.read->end() ? "" : found->second;
}

void Settings::Set(const std::string& name, std::string value) {
    const std::scoped_lock lock(GetState().mutex);
    GetState().set[name] = std::move(value);
}

void Settings::Reset() {
    const std::scoped_lock lock(GetState().mutex);
    GetState().read.reset();
    GetState().set.clear();
}

}  // namespace game
