#include "engine/base/host_facts.h"

#include <sched.h>
#include <sys/wait.h>

#include <cstdlib>

#include "engine/base/virtual_device.h"
#include "engine/window.h"

namespace engine {
namespace {

// Sets a variable of the environment for as long as it lives.
class Environment {
  public:
    Environment(const char* name, const char* value) : m_name(name) {
        if (const char* before = std::getenv(name)) m_before = before;
        setenv(name, value, 1);
    }
    Environment(const Environment&) = delete;
    ~Environment() { m_before ? setenv(m_name, m_before->c_str(), 1) : unsetenv(m_name); }

  private:
    const char* m_name;
    std::optional<std::string> m_before;
};

TEST(HostFacts, ThePlayersLanguageAndTimeZoneAreFound) {
    const std::pair<const char*, const char*> cases[] = {{"ja_JP.UTF-8", "Japanese"},
                                                         {"de_AT", "German"},
                                                         {"zh_TW.UTF-8", "Chinese_Hant"},
                                                         {"zh_CN", "Chinese_Hans"},
                                                         {"C.UTF-8", "English"}};
    for (const auto& [code, language] : cases) {
        const Environment environment("LC_ALL", code);
        EXPECT_EQ(FindLanguage(), language) << code;
    }
    const Environment environment("TZ", "Asia/Tokyo");
    EXPECT_EQ(FindTimeZone(), "Asia/Tokyo");
}

TEST(HostFacts, ATravellersTimeZoneIsNoticedWhileTheGameRuns) {
    VirtualDevice device;
    SurroundingsWatch watch;
    const auto lookAfter = [&](double seconds) {
        device.Advance(seconds);
        watch.Look(device);
        return device.facts.timeZone;
    };
    const Environment home("TZ", "Europe/Berlin");
    EXPECT_EQ(lookAfter(0), "Europe/Berlin");
    const Environment abroad("TZ", "Asia/Tokyo");
    EXPECT_EQ(lookAfter(60), "Asia/Tokyo");
}

TEST(HostFacts, ALostNetworkIsNoticed) {
    const pid_t child = fork();
    if (child == 0) {
        if (unshare(CLONE_NEWUSER | CLONE_NEWNET) != 0) _exit(2);  // a network without any way out
        _exit(FindReachability() == Reachability::None ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WEXITSTATUS(status) == 2) GTEST_SKIP() << "this machine lets nobody leave its network";
    EXPECT_EQ(WEXITSTATUS(status), 0);
}

TEST(Window, KeepsItsShapeOnASmallScreen) {
    EXPECT_EQ(ShrinkInto({750, 1334}, {1920, 1032}), (Vec2{580, 1032}));
    EXPECT_EQ(ShrinkInto({750, 1334}, {375, 2000}), (Vec2{375, 667}));
    EXPECT_EQ(ShrinkInto({750, 1334}, {3840, 2112}), (Vec2{750, 1334}));
}

}  // namespace
}  // namespace engine
