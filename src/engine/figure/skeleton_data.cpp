#include "engine/figure/skeleton_data.h"

#include <nlohmann/json.hpp>

#include "engine/files/bundle.h"

namespace engine {
namespace {

using Json = nlohmann::json;

constexpr float MAX_SCALE = 16;  // of a picture; a larger one would take all memory
constexpr const char* CHANGES[] = {"move", "turn", "size", "alpha", "show"};

// Reads what a file says and notes when it says something else than expected; nothing of it is trusted.
class Reader {
  public:
    Reader(const std::vector<SpriteRef>& sprites, SkeletonData& data) : m_sprites(sprites), m_data(data) {}

    bool Read(const Json& json) {
        for (const Json& bone : List(json, "bones")) ReadBone(bone);
        for (const Json& slot : List(json, "slots")) ReadSlot(slot);
        for (const Json& animation : List(json, "animations")) ReadAnimation(animation);
        return m_isGood && !m_data.bones.empty();
    }

  private:
    static const Json& Member(const Json& json, const char* name) {
        static const Json NONE;
        const auto found = json.is_object() ? json.find(name) : json.end();
        return found == json.end() ? NONE : *found;
    }

    const Json& List(const Json& json, const char* name) {
        static const Json EMPTY = Json::array();
        const Json& list = Member(json, name);
        if (!list.is_array()) m_isGood = false;
        return list.is_array() ? list : EMPTY;
    }

    std::string Text(const Json& json, const char* name) {
        const Json& text = Member(json, name);
        if (!text.is_string()) m_isGood = false;
        return text.is_string() ? text.get<std::string>() : std::string();
    }

    float Number(const Json& json) {
        const float number = json.is_number() ? json.get<float>() : NAN;
        if (!std::isfinite(number)) m_isGood = false;
        return std::isfinite(number) ? number : 0;
    }

    Vec2 Pair(const Json& json, const char* name) {
        const Json& pair = List(json, name);
        if (pair.size() != 2) m_isGood = false;
        return pair.size() == 2 ? Vec2{Number(pair[0]), Number(pair[1])} : Vec2{};
    }

    // An index into the bones that are known so far.
    int Bone(const Json& json, const char* name, int lowest) {
        const float number = Number(Member(json, name));
        const bool isKnown = number >= float(lowest) && number < float(m_data.bones.size());
        if (!isKnown) m_isGood = false;
        return isKnown ? int(number) : lowest;
    }

    void ReadBone(const Json& json) {
        const int parent = Bone(json, "parent", -1);
        m_data.bones.push_back({Text(json, "name"), parent, Pair(json, "position")});
    }

    void ReadSlot(const Json& json) {
        SkeletonData::Slot slot{Text(json, "name"), Bone(json, "bone", 0), std::nullopt};
        if (const Json& setup = Member(json, "setup"); setup.is_object()) {
            const std::string name = Text(setup, "sprite");
            const auto sprite = std::find_if(m_sprites.begin(), m_sprites.end(),
                                             [&name](const SpriteRef& each) { return each->name == name; });
            slot.setup = Attachment{sprite == m_sprites.end() ? nullptr : *sprite, Pair(setup, "position"),
                                    Number(Member(setup, "rotation")), Pair(setup, "scale")};
            const Vec2 scale = slot.setup->scale;
            if (std::max(std::abs(scale.x), std::abs(scale.y)) > MAX_SCALE) m_isGood = false;
        }
        m_data.slots.push_back(std::move(slot));
    }

    void ReadAnimation(const Json& json) {
        SkeletonData::Animation& animation = m_data.animations[Text(json, "name")];
        animation.seconds = std::max(Number(Member(json, "seconds")), 0.0f);
        for (const Json& track : List(json, "tracks")) {
            const auto change = std::find(std::begin(CHANGES), std::end(CHANGES), Text(track, "change"));
            if (change == std::end(CHANGES)) {
                m_isGood = false;
                continue;
            }
            SkeletonData::Track made{
                SkeletonData::Change(change - std::begin(CHANGES)), Bone(track, "bone", 0), {}};
            for (const Json& key : List(track, "keys"))
                if (key.is_array() && key.size() == 3)
                    made.keys.push_back({Number(key[0]), {Number(key[1]), Number(key[2])}});
            made.isSteady = Member(track, "steady") == true;
            if (!made.keys.empty()) animation.tracks.push_back(std::move(made));
        }
        for (const Json& signal : List(json, "signals"))
            animation.signals.push_back({Number(Member(signal, "time")), Text(signal, "name")});
    }

    const std::vector<SpriteRef>& m_sprites;
    SkeletonData& m_data;
    bool m_isGood = true;
};

Json ToJson(Vec2 pair) { return {pair.x, pair.y}; }

}  // namespace

std::string SkeletonData::ToText() const {
    Json json = {{"bones", Json::array()}, {"slots", Json::array()}, {"animations", Json::array()}};
    for (const Bone& bone : bones)
        json["bones"].push_back(
            {{"name", bone.name}, {"parent", bone.parent}, {"position", ToJson(bone.position)}});
    for (const Slot& slot : slots) {
        Json made = {{"name", slot.name}, {"bone", slot.bone}};
        if (slot.setup)
            made["setup"] = {{"sprite", slot.setup->sprite ? slot.setup->sprite->name : ""},
                             {"position", ToJson(slot.setup->position)},
                             {"rotation", slot.setup->rotation},
                             {"scale", ToJson(slot.setup->scale)}};
        json["slots"].push_back(std::move(made));
    }
    for (const auto& [name, animation] : animations) {
        Json made = {{"name", name},
                     {"seconds", animation.seconds},
                     {"tracks", Json::array()},
                     {"signals", Json::array()}};
        for (const Track& track : animation.tracks) {
            Json keys = Json::array();
            for (const Key& key : track.keys) keys.push_back({key.time, key.value.x, key.value.y});
            made["tracks"].push_back(
                {{"change", CHANGES[int(track.change)]}, {"bone", track.bone}, {"keys", std::move(keys)}});
            if (track.isSteady) made["tracks"].back()["steady"] = true;
        }
        for (const Signal& signal : animation.signals)
            made["signals"].push_back({{"time", signal.time}, {"name", signal.name}});
        json["animations"].push_back(std::move(made));
    }
    return json.dump();
}

Result<SkeletonRef> SkeletonData::FromText(std::string_view text, const std::vector<SpriteRef>& sprites) {
    const auto data = std::make_shared<SkeletonData>();
    if (!Reader(sprites, *data).Read(Json::parse(text, nullptr, false)))
        return Error{"the skeleton is damaged"};
    return SkeletonRef(data);
}

Result<SkeletonRef> SkeletonData::Load(const Bundle& bundle, std::string_view name) {
    const Result<std::string> text = bundle.Read(fmt::format("{}_SkeletonData.asset", name));
    if (!text) return text.GetError();
    const Result<std::vector<SpriteRef>> sprites = bundle.ReadSheet(name);
    if (!sprites) return sprites.GetError();
    Result<SkeletonRef> data = FromText(*text, *sprites);
    if (!data) return Error{fmt::format("{} in {}: {}", name, bundle.GetName(), data.GetError().message)};
    return data;
}

}  // namespace engine
