#include <filesystem>
#include <fstream>
#include <set>

namespace game {
namespace {

namespace fs = std::filesystem;

// These talk to the player themselves, also before he has signed in.
const std::set<std::string> ROOMS_WITH_VIEWS = {"ui", "startup", "console", "native", "account", "tours"};

struct Include {
    fs::path file;  // below src/
    std::string room;
    std::string included;
    std::string includedRoom;
};

std::string RoomOf(const fs::path& file) { return file.has_parent_path() ? file.begin()->string() : ""; }

std::vector<Include> ReadIncludes() {
    std::vector<Include> includes;
    for (const auto& entry : fs::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream source(entry.path());
        for (std::string line; std::getline(source, line);) {
            constexpr std::string_view START = "#include \"";
            if (!line.starts_with(START)) continue;
            const std::string included = line.substr(START.size(), line.rfind('"') - START.size());
            const fs::path file = entry.path().lexically_relative("src");
            includes.push_back({file, RoomOf(file), included, RoomOf(included)});
        }
    }
    return includes;
}

bool IsView(const fs::path& file) {
    static const std::set<fs::path> NAMES{"page_path.h", "page_paths.h", "alert_tag_identifies.h"};
    return !NAMES.contains(file.filename()) &&
           (RoomOf(file) == "ui" || file.parent_path().filename() == "views");
}

std::string WhatIsWrong(const Include& include) {
    const auto& [file, room, included, includedRoom] = include;
    if (included.ends_with(".pb.h") && file.extension() == ".h") return "only a .cpp includes generated code";
    if (room == "engine" && includedRoom != "engine") return "the engine knows nothing of the game";
    if (room == "server" && includedRoom != "server" && includedRoom != "proto")
        return "the server shares only the schemas with the game";
    if (room != "server" && !room.empty() && includedRoom == "server")
        return "the game asks its server over the network";
    if (!room.empty() && !ROOMS_WITH_VIEWS.contains(room) && !IsView(file) && IsView(included))
        return "rules run without a screen; what shows them lies in the room's folder views/";
    return "";
}

TEST(RoomsTest, IncludeOnlyWhatTheyMay) {
    const std::vector<Include> includes = ReadIncludes();
    ASSERT_GT(includes.size(), 1000u);
    for (const Include& include : includes) {
        const std::string wrong = WhatIsWrong(include);
        EXPECT_EQ(wrong, "") << "src/" << include.file.string() << " includes " << include.included;
    }
}

}  // namespace
}  // namespace game
