#include "packer/art/movement.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <sstream>

#include "engine/base/text_values.h"
#include "packer/art/painting/maths.h"

namespace packer {

using engine::SkeletonData;
using engine::Vec2;

namespace {

using Change = SkeletonData::Change;
using Keys = std::vector<SkeletonData::Key>;

// What the members of a swarm differ in. One has nothing to do with another.
enum class Own { Side, Height, Size, Place, Start };

// From 0 to 1: evenly spread, in no visible order, and the same each time.
float GetShare(int member, Own what) {
    constexpr float STEPS[] = {0.6180340f, 0.4142136f, 0.7548777f, 0.5698403f, 0.7320508f};
    const float value = float(member) * STEPS[size_t(what)] + 0.17f * float(what);
    return value - std::floor(value);
}

// "fly arc=20~160 fall=90": the change, and its settings by name.
struct ChangeWords {
    std::string name;
    bool isSteady = false;
    std::map<std::string, std::string, std::less<>> settings;

    explicit ChangeWords(const std::string& text) {
        std::istringstream words(text);
        words >> name;
        for (std::string word; words >> word;) {
            const size_t equals = word.find('=');
            if (word == "steady")
                isSteady = true;
            else
                settings[word.substr(0, equals)] = equals == std::string::npos ? "" : word.substr(equals + 1);
        }
    }
    float Take(std::string_view setting, float fallback) {
        const auto found = settings.find(setting);
        if (found == settings.end()) return fallback;
        const auto value = engine::ReadNumber<float>(found->second);
        if (value) settings.erase(found);  // what is left over makes no sense
        return value.value_or(fallback);
    }
    // Degrees, from 0 on the right to 90 above.
    std::pair<float, float> TakeArc() {
        const std::string text = settings.contains("arc") ? settings["arc"] : "0~360";
        const size_t wave = std::min(text.find('~'), text.size());
        const auto from = engine::ReadNumber<float>(std::string_view(text).substr(0, wave));
        const auto to =
            engine::ReadNumber<float>(std::string_view(text).substr(std::min(wave + 1, text.size())));
        if (!from || !to) return {0, 360};
        settings.erase("arc");
        return {*from, *to};
    }
};

// "40", or "10~40" with a value of his own for each member.
std::optional<float> ReadOwn(std::string_view text, const Member& member, Own what) {
    const size_t wave = text.find('~');
    const auto from = engine::ReadNumber<float>(text.substr(0, wave));
    if (wave == std::string_view::npos || !from) return from;
    const auto to = engine::ReadNumber<float>(text.substr(wave + 1));
    if (!to) return {};
    return std::lerp(*from, *to, GetShare(member.index, what));
}

// Whoever stands at the side also leans to the side.
std::optional<Keys> ReadKeys(const std::string& text, const Member& member, Own what, float start) {
    Keys keys;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const std::string_view key = word;
        const size_t colon = std::min(key.find(':'), key.size()), slash = key.find('/');
        const std::string_view value = key.substr(std::min(colon + 1, key.size()));
        const auto time = engine::ReadNumber<float>(key.substr(0, colon));
        const auto x = ReadOwn(value.substr(0, value.find('/')), member, what);
        const auto y =
            slash == std::string_view::npos ? x : ReadOwn(key.substr(slash + 1), member, Own::Height);
        if (!time || !x || !y || (!keys.empty() && *time + start <= keys.back().time)) return {};
        keys.push_back({*time + start, {*x, *y}});
    }
    if (keys.empty()) return {};
    return keys;
}

// The same round, begun at `share` of it. Short, straight pieces let it be cut anywhere.
Keys BeginWithin(const Keys& keys, bool isSteady, float share) {
    constexpr float PIECES = 16;
    const float start = keys.front().time, seconds = keys.back().time - start;
    if (seconds <= 0 || share <= 0) return keys;
    Keys fine;
    for (size_t i = 0; i + 1 < keys.size(); ++i) {
        const SkeletonData::Key &from = keys[i], &to = keys[i + 1];
        const float pieces = std::ceil((to.time - from.time) / seconds * PIECES);
        for (float piece = 0; piece < pieces; ++piece) {
            const float way = piece / pieces;
            fine.push_back({std::lerp(from.time, to.time, way),
                            Lerp(from.value, to.value, isSteady ? way : Smooth(0, 1, way))});
        }
    }
    fine.push_back(keys.back());

    const float cut = start + seconds * share;
    const auto next =
        std::find_if(fine.begin(), fine.end(), [cut](const auto& key) { return key.time > cut; });
    const auto last = next - 1;
    const Vec2 seam = Lerp(last->value, next->value, (cut - last->time) / (next->time - last->time));
    Keys round{{start, seam}};
    for (auto key = next; key != fine.end(); ++key) round.push_back({key->time - cut + start, key->value});
    for (auto key = fine.begin(); key != next; ++key)
        round.push_back({key->time - cut + start + seconds, key->value});
    round.push_back({start + seconds, seam});
    return round;
}

void AddTrack(SkeletonData::Animation& animation, SkeletonData::Track track) {
    animation.seconds = std::max(animation.seconds, track.keys.back().time);
    animation.tracks.push_back(std::move(track));
}

// Larger in front than behind.
void AddOrbit(const Member& member, const Keys& keys, SkeletonData::Animation& animation) {
    constexpr int STEPS = 16;
    SkeletonData::Track move{Change::Move, member.bone, {}, true}, size{Change::Size, member.bone, {}, true};
    const float start = keys.front().time, seconds = keys.back().time - start;
    for (int i = 0; i <= STEPS; ++i) {
        const float way = float(i) / STEPS, time = start + seconds * way;
        const float angle = 360 * DEGREE * (way + float(member.index) / float(member.count));
        const float near = 0.9f + 0.22f * std::sin(angle);
        move.keys.push_back({time, {std::cos(angle) * keys[0].value.x, -std::sin(angle) * keys[0].value.y}});
        size.keys.push_back({time, {near, near}});
    }
    AddTrack(animation, std::move(size));
    AddTrack(animation, std::move(move));
}

// Fast at first. What flies through the air points where it flies.
void AddFlight(const Member& member, const Keys& keys, float from, float to, float fall, float flat,
               SkeletonData::Animation& animation) {
    constexpr int STEPS = 6;
    SkeletonData::Track move{Change::Move, member.bone, {}, true};
    const float place =
        (float(member.index) + 0.6f * GetShare(member.index, Own::Place)) / float(member.count);
    const float angle = std::lerp(from, to, place) * DEGREE;
    const float start = keys.front().time, seconds = keys.back().time - start;
    for (int i = 0; i <= STEPS; ++i) {
        const float way = float(i) / STEPS, slowing = 1 - std::pow(1 - way, 2.6f);
        const float distance = std::lerp(keys.front().value.x, keys.back().value.x, slowing);
        move.keys.push_back(
            {start + seconds * way,
             {std::cos(angle) * distance, std::sin(angle) * distance * flat - fall * way * way}});
    }
    if (flat == 1) AddTrack(animation, {Change::Turn, member.bone, {{0, {angle / DEGREE, 0}}}});
    AddTrack(animation, std::move(move));
}

}  // namespace

std::vector<std::string> ListMembers(const std::string& part) {
    const size_t star = part.find('*');
    if (star == std::string::npos) return {part};
    const int count = engine::ReadNumber<int>(std::string_view(part).substr(star + 1)).value_or(0);
    std::vector<std::string> names;
    for (int i = 1; i <= count; ++i) names.push_back(part.substr(0, star) + "_" + std::to_string(i));
    return names;
}

bool AddMovement(const std::string& change, const Member& member, const std::string& keys,
                 SkeletonData::Animation& animation) {
    constexpr std::string_view CHANGES[] = {"move", "turn", "size", "alpha", "show"};
    ChangeWords words(change);
    const bool isPath = words.name == "fly" || words.name == "orbit";
    const auto known = std::find(std::begin(CHANGES), std::end(CHANGES), words.name);
    if ((!isPath && known == std::end(CHANGES)) || member.bone < 0) return false;

    const auto kind = Change(isPath ? 0 : known - std::begin(CHANGES));
    const bool isPlace = kind == Change::Move || kind == Change::Turn;
    const float start = words.Take("late", 0) * GetShare(member.index, Own::Start);
    const float round = words.Take("round", 0) * (member.count > 1 ? GetShare(member.index, Own::Start) : 1);
    const auto read = ReadKeys(keys, member, isPlace && !isPath ? Own::Side : Own::Size, start);
    if (!read || (isPath && read->size() != 2)) return false;
    if (words.name == "orbit") {
        AddOrbit(member, *read, animation);
    } else if (words.name == "fly") {
        const auto [from, to] = words.TakeArc();
        const float fall = words.Take("fall", 0), flat = words.Take("flat", 1);
        AddFlight(member, *read, from, to, fall, flat, animation);
    } else {
        const float share = round - std::floor(round);
        SkeletonData::Track track{kind, member.bone, BeginWithin(*read, words.isSteady, share),
                                  words.isSteady || share > 0};
        for (SkeletonData::Key& key : track.keys) {
            // Content counts downwards and clockwise.
            if (kind == Change::Move) key.value.y = -key.value.y;
            if (kind == Change::Turn) key.value = {-key.value.x, 0};
        }
        AddTrack(animation, std::move(track));
    }
    return words.settings.empty();
}

}  // namespace packer
