#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/result.h"
#include "engine/draw/sprite.h"

namespace engine {

class Bundle;

// A picture that hangs on a slot: where its middle lies from the bone, and how it is turned and sized there.
struct Attachment {
    SpriteRef sprite;
    Vec2 position;
    float rotation = 0;
    Vec2 scale = {1, 1};
};

// How a hero, a monster, a pet or an effect is built, and all its movements. Lengths are pixels of its
// pictures. The packer makes it from content/figures; many figures share one.
struct SkeletonData {
    struct Bone {
        std::string name;
        int parent = -1;  // comes before its children
        Vec2 position;    // from the parent
    };
    // A place for one picture, in drawing order. What it holds at first says how other pictures hang there
    // that have no place of their own.
    struct Slot {
        std::string name;
        int bone = 0;
        std::optional<Attachment> setup;
    };
    // Show hangs up the picture that a slot was built with, if the slot is empty, or takes it down. So a bare
    // monster is dressed by its own animations, while a hero keeps what it wears.
    enum class Change { Move, Turn, Size, Alpha, Show };
    struct Key {
        float time = 0;
        Vec2 value;  // pixels, degrees, factors, a share or 1 for yes, on top of the way it's built
    };
    struct Track {
        Change change = Change::Move;
        int bone = 0;  // and all that hangs on it
        std::vector<Key> keys;
        bool isSteady = false;  // at one speed from key to key, such as a wheel that turns on and on
    };
    struct Signal {
        float time = 0;
        std::string name;
    };
    struct Animation {
        float seconds = 0;
        std::vector<Track> tracks;
        std::vector<Signal> signals;  // by time
    };

    struct Place {
        Vec2 position;  // from the bone to the picture's middle
        Vec2 scale = {1, 1};
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::map<std::string, Animation, std::less<>> animations;
    // Of each picture that hangs elsewhere than the slot's first one: a tall hat sits higher than a flat one.
    std::map<std::string, Place, std::less<>> places;

    std::string ToText() const;
    // `sprites` are the pictures that it was packed with; a slot whose picture is missing stays empty.
    static Result<std::shared_ptr<const SkeletonData>> FromText(std::string_view text,
                                                                const std::vector<SpriteRef>& sprites);
    // Reads "NAME_SkeletonData.asset" and the sheet "NAME.png" beside it.
    static Result<std::shared_ptr<const SkeletonData>> Load(const Bundle& bundle, std::string_view name);
};
using SkeletonRef = std::shared_ptr<const SkeletonData>;

}  // namespace engine
