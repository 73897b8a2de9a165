#include "engine/figure/figure.h"

#include "engine/draw/painter.h"

namespace engine {
namespace {

// Earlier than any signal.
constexpr float BEFORE_THE_START = -1;

// Between two keys a movement starts and ends gently, unless it is a steady one.
Vec2 ValueAt(const SkeletonData::Track& track, float time) {
    const std::vector<SkeletonData::Key>& keys = track.keys;
    const auto next =
        std::find_if(keys.begin(), keys.end(), [time](const auto& key) { return key.time > time; });
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;
    const auto last = next - 1;
    const float share = (time - last->time) / (next->time - last->time);
    return Lerp(last->value, next->value, track.isSteady ? share : share * share * (3 - 2 * share));
}

// Without anything in between: that of the last key that was reached.
Vec2 LastValue(const std::vector<SkeletonData::Key>& keys, float time) {
    const auto next =
        std::find_if(keys.begin(), keys.end(), [time](const auto& key) { return key.time > time; });
    return next == keys.begin() ? next->value : (next - 1)->value;
}

// What an animation makes of one bone, at one moment.
struct BoneChange {
    Vec2 move;
    float turn = 0;
    Vec2 size = {1, 1};
    float alpha = 1;

    void Take(SkeletonData::Change change, Vec2 value) {
        if (change == SkeletonData::Change::Move) move = value;
        if (change == SkeletonData::Change::Turn) turn = value.x;
        if (change == SkeletonData::Change::Size) size = value;
        if (change == SkeletonData::Change::Alpha) alpha = std::clamp(value.x, 0.0f, 1.0f);
    }
};

}  // namespace

void Figure::SetSkeleton(SkeletonRef skeleton, float scale) {
    m_skeleton = std::move(skeleton);
    m_scale = scale;
    m_attachments.clear();
    if (m_skeleton)
        for (const SkeletonData::Slot& slot : m_skeleton->slots) m_attachments.push_back(slot.setup);
    m_worn.assign(m_attachments.size(), std::nullopt);
    Stop();
}

int Figure::FindSlot(std::string_view name) const {
    if (!m_skeleton) return -1;
    const auto& slots = m_skeleton->slots;
    const auto found =
        std::find_if(slots.begin(), slots.end(), [name](const auto& slot) { return slot.name == name; });
    return found == slots.end() ? -1 : int(found - slots.begin());
}

SpriteRef Figure::GetPicture(std::string_view slot) const {
    const int index = FindSlot(slot);
    return index >= 0 && m_attachments[size_t(index)] ? m_attachments[size_t(index)]->sprite : nullptr;
}

void Figure::SetPicture(std::string_view slot, SpriteRef sprite) {
    const int index = FindSlot(slot);
    if (index < 0) return;
    std::optional<Attachment>& attachment = m_attachments[size_t(index)];
    attachment.reset();
    if (sprite) {
        attachment = m_skeleton->slots[size_t(index)].setup.value_or(Attachment{});
        const auto place = m_skeleton->places.find(sprite->name);
        if (place != m_skeleton->places.end()) {
            attachment->position = place->second.position;
            attachment->scale = place->second.scale;
        }
        attachment->sprite = std::move(sprite);
    }
    m_worn[size_t(index)] = attachment;
    m_hasChanged = true;
}

void Figure::RemoveAllPictures() {
    for (std::optional<Attachment>& attachment : m_attachments) attachment.reset();
    for (std::optional<Attachment>& attachment : m_worn) attachment.reset();
    m_hasChanged = true;
}

bool Figure::HasAnimation(std::string_view animation) const {
    return m_skeleton && m_skeleton->animations.contains(animation);
}

PlayedAnimation Figure::Play(std::string_view animation, bool isLooping) {
    Stop();
    m_animationName = animation;
    m_isLooping = isLooping;
    m_signalledUntil = BEFORE_THE_START;
    m_isDone = std::make_shared<bool>(false);
    if (m_skeleton) {
        const auto found = m_skeleton->animations.find(animation);
        if (found != m_skeleton->animations.end()) m_animation = &found->second;
    }
    UpdatePose();
    return PlayedAnimation(m_isDone);
}

void Figure::Stop() {
    m_animation = nullptr;
    m_animationName.clear();
    if (m_isDone) *m_isDone = true;
    m_isDone.reset();
    m_time = 0;
    UpdatePose();
}

void Figure::SetMirrored(bool isMirrored) {
    m_isMirrored = isMirrored;
    m_hasChanged = true;
}

void Figure::Step(float seconds) {
    if (!m_isDone || *m_isDone) return;
    // Whoever hears of a signal or an end may play something else: then this animation is over.
    const std::shared_ptr<bool> isDone = m_isDone;
    const float length = m_animation ? m_animation->seconds : 0;
    const float to = m_time + seconds * m_timeScale;
    GiveSignals(to);
    if (m_isDone != isDone) return;
    m_time = to;
    if (to >= length) {
        const bool goesOn = m_isLooping && length > 0;
        m_time = goesOn ? std::fmod(to, length) : length;
        *isDone = !goesOn;
        const std::string name = m_animationName;
        m_completed.Invoke(name);
        if (m_isDone != isDone) return;
        if (goesOn) {
            m_signalledUntil = BEFORE_THE_START;
            GiveSignals(m_time);
            if (m_isDone != isDone) return;
        }
    }
    UpdatePose();
}

// Those that weren't given yet, up to and with `time`.
void Figure::GiveSignals(float time) {
    if (!m_animation) return;
    const float given = std::exchange(m_signalledUntil, time);
    const std::shared_ptr<bool> isDone = m_isDone;
    const SkeletonRef keepsSignals = m_skeleton;
    for (const SkeletonData::Signal& signal : m_animation->signals) {
        if (signal.time > time) break;
        if (signal.time > given) m_signalled.Invoke(signal.name);
        if (m_isDone != isDone) return;
    }
}

void Figure::ShowOrHide(int bone, bool isShown) {
    for (size_t i = 0; i < m_attachments.size(); ++i) {
        const SkeletonData::Slot& slot = m_skeleton->slots[i];
        if (slot.bone != bone) continue;
        if (!isShown)
            m_attachments[i].reset();
        else if (!m_attachments[i])
            m_attachments[i] = m_worn[i] ? m_worn[i] : slot.setup;
    }
}

void Figure::UpdatePose() {
    m_hasChanged = true;
    m_pose.clear();
    if (!m_skeleton) return;
    std::vector<BoneChange> changes(m_skeleton->bones.size());
    if (m_animation)
        for (const SkeletonData::Track& track : m_animation->tracks) {
            if (track.change == SkeletonData::Change::Show)
                ShowOrHide(track.bone, LastValue(track.keys, m_time).x > 0);
            else
                changes[size_t(track.bone)].Take(track.change, ValueAt(track, m_time));
        }
    for (size_t i = 0; i < changes.size(); ++i) {
        const SkeletonData::Bone& bone = m_skeleton->bones[i];
        const BoneChange& change = changes[i];
        BonePose pose{Transform2::Make(bone.position + change.move, change.turn, change.size), change.alpha};
        if (bone.parent >= 0) {
            const BonePose& parent = m_pose[size_t(bone.parent)];
            pose = {parent.toFigure * pose.toFigure, parent.alpha * pose.alpha};
        }
        m_pose.push_back(pose);
    }
}

void Figure::Draw(Painter& painter, const Transform2& toScreen, float unit, float pixelsPerUnit,
                  Color color) const {
    if (!m_skeleton) return;
    const Transform2 figure = toScreen * Transform2::Make({}, 0, {m_isMirrored ? -unit : unit, unit});
    for (size_t i = 0; i < m_attachments.size(); ++i) {
        const std::optional<Attachment>& attachment = m_attachments[i];
        const BonePose& bone = m_pose[size_t(m_skeleton->slots[i].bone)];
        const float alpha = float(color.a) / 255 * bone.alpha;
        if (!attachment || !attachment->sprite || alpha <= 0) continue;
        const Sprite& sprite = *attachment->sprite;
        // The picture is made once for its size on the screen, and then only placed.
        const auto onScreen = [&](int pixels, float scale) {
            return std::max(int(std::lround(float(pixels) * std::abs(scale) * unit * pixelsPerUnit)), 1);
        };
        const SpriteLook look{.width = onScreen(sprite.width, attachment->scale.x),
                              .height = onScreen(sprite.height, attachment->scale.y),
                              .margin = 1};
        const TextureRef texture = painter.GetSprite(attachment->sprite, look);
        const float width = float(sprite.width) * float(texture->GetWidth()) / float(look.width),
                    height = float(sprite.height) * float(texture->GetHeight()) / float(look.height);
        const Transform2 place =
            figure * bone.toFigure *
            Transform2::Make(attachment->position, attachment->rotation, attachment->scale);
        painter.Draw(*texture, {-width / 2, -height / 2, width, height}, place, color.WithAlpha(alpha));
    }
}

}  // namespace engine
