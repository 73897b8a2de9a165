#include "app/app_log.h"

#include <filesystem>
#include <fstream>

#include "app/log_util.h"
#include "app/y_debug.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "tests/own_folder.h"

namespace game {
namespace {

namespace fs = std::filesystem;

TEST(LogUtil, NamesItsSections) {
    EXPECT_FALSE(LogUtil::NeedLogForFlag(LogUtil::None) || LogUtil::NeedLogForFlag(LogUtil::API));
    EXPECT_TRUE(LogUtil::NeedLogForFlag(LogUtil::LevelMap) && LogUtil::NeedLogForFlag(LogUtil::ALL));
}

TEST(AppLog, KeepsTheThreeNewestLogs) {
    engine::VirtualDevice device;
    const engine::DeviceScope scope(device);
    const OwnFolder own;
    device.facts.dataFolder = own.path;
    const fs::path logs = AppLog::XLOG_LOGS_DIR();
    fs::create_directories(logs);
    for (const char* name : {"20210304", "20210301", "20210305", "20210302", "20210303"}) {
        std::ofstream(logs / (std::string(name) + ".log"));
    }
    std::ofstream(logs / "20200101.txt");
    EXPECT_FALSE(AppLog::InitLog()) << "there is no log library here";
    EXPECT_FALSE(fs::exists(logs / "20210302.log"));
    EXPECT_TRUE(fs::exists(logs / "20210303.log"));
    EXPECT_TRUE(fs::exists(logs / "20200101.txt"));
    EXPECT_EQ(std::distance(fs::directory_iterator(logs), fs::directory_iterator()), 4);
}

TEST(YDebug, ShowsTheNewestLineOnTop) {
    engine::Engine engine;
    engine::Node* node = engine::Node::Create("console");
    auto* console = node->Add<engine::Text>();
    node->Add<YDebug>()->console = console;
    engine.Frame(0.1);
    YDebug::ins->Log("A");
    YDebug::ins->Log("B");
    EXPECT_EQ(console->GetText(), "B\nA\n");
}

}  // namespace
}  // namespace game
