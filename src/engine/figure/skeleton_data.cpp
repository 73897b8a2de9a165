#include "engine/figure/skeleton_data.h"

#include "engine/base/json.h"
#include "engine/files/bundle.h"

namespace engine {
namespace {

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
        for (const Json& place : json["places"].Elements())
            m_data.places[Text(place, "sprite")] = {Pair(place, "position"), Pair(place, "scale")};
        return m_isGood && !m_data.bones.empty();
    }

  private:
    const Json::List& List(const Json& json, const char* name) {
        if (!json[name].IsList()) m_isGood = false;
        return json[name].Elements();
    }

    std::string Text(const Json& json, const char* name) {
        if (!json[name].IsText()) m_isGood = false;
        return json[name].Text();
    }

    float Number(const Json& json) {
        const float number = float(json.Number(NAN));
        if (!std::isfinite(number)) m_isGood = false;
        return std::isfinite(number) ? number : 0;
    }

    Vec2 Pair(const Json& json, const char* name) {
        const Json::List& pair = List(json, name);
        if (pair.size() != 2) m_isGood = false;
        return pair.size() == 2 ? Vec2{Number(pair[0]), Number(pair[1])} : Vec2{};
    }

    // An index into the bones that are known so far.
    int Bone(const Json& json, const char* name, int lowest) {
        const float number = Number(json[name]);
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
        if (const Json& setup = json["setup"]; setup.IsObject()) {
            const std::string name = Text(setup, "sprite");
            const auto sprite = std::find_if(m_sprites.begin(), m_sprites.end(),
                                             [&name](const SpriteRef& each) { return each->name == name; });
            slot.setup = Attachment{sprite == m_sprites.end() ? nullptr : *sprite, Pair(setup, "position"),
                                    Number(setup["rotation"]), Pair(setup, "scale")};
            const Vec2 scale = slot.setup->scale;
            if (std::max(std::abs(scale.x), std::abs(scale.y)) > MAX_SCALE) m_isGood = false;
        }
        m_data.slots.push_back(std::move(slot));
    }

    void ReadAnimation(const Json& json) {
        SkeletonData::Animation& animation = m_data.animations[Text(json, "name")];
        animation.seconds = std::max(Number(json["seconds"]), 0.0f);
        for (const Json& track : List(json, "tracks")) {
            const auto change = std::find(std::begin(CHANGES), std::end(CHANGES), Text(track, "change"));
            if (change == std::end(CHANGES)) {
                m_isGood = false;
                continue;
            }
            SkeletonData::Track made{
                SkeletonData::Change(change - std::begin(CHANGES)), Bone(track, "bone", 0), {}};
            for (const Json& each : List(track, "keys"))
                if (const Json::List& key = each.Elements(); key.size() == 3)
                    made.keys.push_back({Number(key[0]), {Number(key[1]), Number(key[2])}});
            made.isSteady = track["steady"].IsTrue();
            if (!made.keys.empty()) animation.tracks.push_back(std::move(made));
        }
        for (const Json& signal : List(json, "signals"))
            animation.signals.push_back({Number(signal["time"]), Text(signal, "name")});
    }

    const std::vector<SpriteRef>& m_sprites;
    SkeletonData& m_data;
    bool m_isGood = true;
};

Json ToJson(Vec2 pair) { return Json::List{pair.x, pair.y}; }

}  // namespace

std::string SkeletonData::ToText() const {
    Json::List boneList, slotList, animationList, placeList;
    for (const Bone& bone : bones)
        boneList.push_back(
            Json::Object{{"name", bone.name}, {"parent", bone.parent}, {"position", ToJson(bone.position)}});
    for (const Slot& slot : slots) {
        Json::Object made = {{"name", slot.name}, {"bone", slot.bone}};
        if (slot.setup)
            made["setup"] = Json::Object{{"sprite", slot.setup->sprite ? slot.setup->sprite->name : ""},
                                         {"position", ToJson(slot.setup->position)},
                                         {"rotation", slot.setup->rotation},
                                         {"scale", ToJson(slot.setup->scale)}};
        slotList.push_back(std::move(made));
    }
    for (const auto& [name, animation] : animations) {
        Json::List tracks, signals;
        for (const Track& track : animation.tracks) {
            Json::List keys;
            for (const Key& key : track.keys) keys.push_back(Json::List{key.time, key.value.x, key.value.y});
            Json::Object made = {
                {"change", CHANGES[int(track.change)]}, {"bone", track.bone}, {"keys", std::move(keys)}};
            if (track.isSteady) made["steady"] = true;
            tracks.push_back(std::move(made));
        }
        for (const Signal& signal : animation.signals)
            signals.push_back(Json::Object{{"time", signal.time}, {"name", signal.name}});
        animationList.push_back(Json::Object{{"name", name},
                                             {"seconds", animation.seconds},
                                             {"tracks", std::move(tracks)},
                                             {"signals", std::move(signals)}});
    }
    for (const auto& [name, place] : places)
        placeList.push_back(Json::Object{
            {"sprite", name}, {"position", ToJson(place.position)}, {"scale", ToJson(place.scale)}});
    return Json(Json::Object{{"bones", std::move(boneList)},
                             {"slots", std::move(slotList)},
                             {"animations", std::move(animationList)},
                             {"places", std::move(placeList)}})
        .Write();
}

Result<SkeletonRef> SkeletonData::FromText(std::string_view text, const std::vector<SpriteRef>& sprites) {
    const auto data = std::make_shared<SkeletonData>();
    if (!Reader(sprites, *data).Read(Json::Parse(text))) return Error{"the skeleton is damaged"};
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
