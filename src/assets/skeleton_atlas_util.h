#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

namespace game {

// The first lines of an atlas text: its picture, and how that is to be drawn.
struct SkeletonAtlasHead {
    enum class Wrap { Clamped, Repeated };

    std::string name;
    int width = 0;  // 0 in texts that don't tell the size
    int height = 0;
    std::string colorFormat;
    std::string minFilter;
    std::string magFilter;
    Wrap uWrap = Wrap::Clamped;
    Wrap vWrap = Wrap::Clamped;
};

// A region of the atlas, and where it sits within the picture that it was cut from.
struct SkeletonAtlasData {
    bool rotate = false;
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    int wOrigin = 0;
    int hOrigin = 0;
    int xOffset = 0;
    int yOffset = 0;
    int index = 0;
};

// Reads the atlas texts that tools for drawing figures write. The game's own atlases are sheets.
class SkeletonAtlasUtil {
  public:
    // Writes both; an error says which line isn't as it should be.
    static engine::Result<void> LoadSkeletonAtlasData(std::string_view text, SkeletonAtlasHead& head,
                                                      std::map<std::string, SkeletonAtlasData>& regions);
    // "size: 12, 34" holds "12" and "34".
    static std::vector<std::string> ReadValues(std::string_view line);
};

}  // namespace game
