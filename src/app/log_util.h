#pragma once
#include <cstdint>

namespace game {

// The program's own log, by section. In this build it is silent and costs nothing: the pieces of a message
// are passed as they are and never put together. What somebody must see goes to the platform log
// (engine/base/log.h), whose errors become crash reports.
class LogUtil {
  public:
    enum SectionFlags : uint64_t {
        None = 0,
        EngineLog = uint64_t(1) << 2,
        SamsungHealth = uint64_t(1) << 2,
        AssetBundle = uint64_t(1) << 3,
        DebugConsole = uint64_t(1) << 4,
        CurrencyGenerator = uint64_t(1) << 5,
        LoginFlow = uint64_t(1) << 6,
        Growth = uint64_t(1) << 8,
        Variation = uint64_t(1) << 9,
        PVE = uint64_t(1) << 10,
        Advertise = uint64_t(1) << 11,
        Social = uint64_t(1) << 13,
        Setting = uint64_t(1) << 14,
        Energy = uint64_t(1) << 15,
        Warehouse = uint64_t(1) << 16,
        Sweep = uint64_t(1) << 17,
        Battle = uint64_t(1) << 18,
        LevelMap = uint64_t(1) << 19,
        Home = uint64_t(1) << 20,
        AppleWatch = uint64_t(1) << 22,
        DB = uint64_t(1) << 23,
        CollectionView = uint64_t(1) << 24,
        InertiaMove = uint64_t(1) << 25,
        HotPatch = uint64_t(1) << 26,
        GloableTimer = uint64_t(1) << 27,
        Pedometer = uint64_t(1) << 28,
        Data = uint64_t(1) << 29,
        API = uint64_t(1) << 30,
        GEAR = uint64_t(1) << 31,
        GoogleFit = uint64_t(1) << 32,
        OBB = uint64_t(1) << 33,
        ALL = ~uint64_t(0),
    };

    static constexpr SectionFlags ActiveFlags = LevelMap;
    static constexpr bool NeedLogForFlag(uint64_t flag) { return (flag & ActiveFlags) != 0; }

    template <class... Pieces>
    static void Log(int32_t /*level*/, SectionFlags, const Pieces&...) {}
    template <class... Pieces>
    static void LogVerbose(SectionFlags, const Pieces&...) {}
    template <class... Pieces>
    static void LogDebug(SectionFlags, const Pieces&...) {}
    template <class... Pieces>
    static void LogInfo(SectionFlags, const Pieces&...) {}
    template <class... Pieces>
    static void LogWarning(SectionFlags, const Pieces&...) {}
    template <class... Pieces>
    static void LogError(SectionFlags, const Pieces&...) {}
};

}  // namespace game
