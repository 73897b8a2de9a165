#include "assets/skeleton_atlas_util.h"

#include <sstream>

#include "engine/base/text_values.h"

namespace game {
namespace {

// Hands out the text line by line and remembers the first one that didn't hold what was asked for.
class Lines {
  public:
    explicit Lines(std::string_view text) : m_text(std::string(text)) {}

    bool Next(std::string& line) {
        if (!std::getline(m_text, line)) return false;
        if (line.ends_with('\r')) line.pop_back();
        ++m_number;
        return true;
    }
    bool NextNotBlank(std::string& line) {
        while (Next(line))
            if (!engine::Trim(line).empty()) return true;
        return false;
    }
    std::vector<std::string> Values(size_t count) {
        std::string line;
        std::vector<std::string> values;
        if (Next(line)) values = SkeletonAtlasUtil::ReadValues(line);
        if (values.size() != count) Complain();
        values.resize(count);
        return values;
    }
    int Number(const std::string& value) {
        const std::optional<int> number = engine::ReadNumber<int>(value);
        if (!number) Complain();
        return number.value_or(0);
    }
    void Pair(int& first, int& second) {
        const std::vector<std::string> values = Values(2);
        first = Number(values[0]);
        second = Number(values[1]);
    }
    int GetBadLine() const { return m_badLine; }

  private:
    void Complain() {
        if (m_badLine == 0) m_badLine = std::max(m_number, 1);
    }

    std::istringstream m_text;
    int m_number = 0;
    int m_badLine = 0;
};

void ReadHead(Lines& lines, SkeletonAtlasHead& head) {
    using Wrap = SkeletonAtlasHead::Wrap;
    if (!lines.NextNotBlank(head.name)) return;
    std::string line;
    lines.Next(line);
    std::vector<std::string> values = SkeletonAtlasUtil::ReadValues(line);
    if (values.size() == 2) {  // some texts leave the size out
        head.width = lines.Number(values[0]);
        head.height = lines.Number(values[1]);
        values = lines.Values(1);
    }
    if (!values.empty()) head.colorFormat = values[0];
    const std::vector<std::string> filters = lines.Values(2);
    head.minFilter = filters[0];
    head.magFilter = filters[1];
    const std::string repeat = lines.Values(1)[0];
    head.uWrap = repeat == "x" || repeat == "xy" ? Wrap::Repeated : Wrap::Clamped;
    head.vWrap = repeat == "y" || repeat == "xy" ? Wrap::Repeated : Wrap::Clamped;
}

SkeletonAtlasData ReadRegion(Lines& lines) {
    SkeletonAtlasData region;
    region.rotate = lines.Values(1)[0] == "true";
    lines.Pair(region.x, region.y);
    lines.Pair(region.width, region.height);
    lines.Pair(region.wOrigin, region.hOrigin);
    lines.Pair(region.xOffset, region.yOffset);
    region.index = lines.Number(lines.Values(1)[0]);
    return region;
}

}  // namespace

engine::Result<void> SkeletonAtlasUtil::LoadSkeletonAtlasData(
    std::string_view text, SkeletonAtlasHead& head, std::map<std::string, SkeletonAtlasData>& regions) {
    Lines lines(text);
    head = {};
    regions.clear();
    ReadHead(lines, head);
    for (std::string name; lines.GetBadLine() == 0 && lines.NextNotBlank(name);)
        regions[name] = ReadRegion(lines);
    if (lines.GetBadLine() == 0) return {};
    return engine::Error{fmt::format("line {} of the atlas {} can't be read", lines.GetBadLine(), head.name)};
}

std::vector<std::string> SkeletonAtlasUtil::ReadValues(std::string_view line) {
    const size_t colon = line.find(':');
    std::vector<std::string> values;
    if (colon == std::string_view::npos) return values;
    std::istringstream rest(std::string(line.substr(colon + 1)));
    for (std::string value; std::getline(rest, value, ',');) values.emplace_back(engine::Trim(value));
    return values;
}

}  // namespace game
