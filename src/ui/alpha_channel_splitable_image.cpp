/*
 * Paints an image from two pictures by building a third in memory, with the colours of the first
 * and the transparency of the second. The setters for the material, the pictures and the sprite
 * store what they get, then ShowSprite decides anew what the base image draws. With a material of
 * its own, the colour picture has to be set before the sprite, since SetSpriteRGB drops a sprite
 * that comes earlier.
 */
#include "ui/alpha_channel_splitable_image.h"

#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/scene/component_type.h"

namespace game {

using engine::Pixels;
using engine::SpriteRef;

namespace {

// The colours of one picture with the transparency of another, which may be smaller.
Pixels Join(const Pixels& colour, const Pixels& alpha) {
    Pixels joined = colour;
    // An empty alpha picture skips the loop, which also keeps the divisions below harmless, and
    // the colours keep their own transparency.
    for (int y = 0; y < joined.height && alpha.width > 0 && alpha.height > 0; ++y)
        for (int x = 0; x < joined.width; ++x) {
            // Takes the nearest pixel at or before the matching place. With 4 colour columns over
            // 2 alpha columns, x = 0, 1, 2, 3 reads columns 0, 0, 1, 1.
            const size_t there = size_t(y * alpha.height / joined.height) * size_t(alpha.width) +
                                 size_t(x * alpha.width / joined.width);
            joined.bytes[(size_t(y) * size_t(joined.width) + size_t(x)) * 4 + 3] = alpha.bytes[there * 4 + 3];
        }
    return joined;
}

}  // namespace

void AlphaChannelSplitableImage::SetCloneFromSplitDefaultMaterial(bool isClone) {
    // Passing false only clears the flag: the material stays.
    m_IsCloneFromSplitDefaultMaterial = isClone;
    if (isClone) SetMaterial(std::make_shared<SplitMaterial>());
}

void AlphaChannelSplitableImage::SetMaterial(std::shared_ptr<SplitMaterial> material) {
    m_material = std::move(material);
    ShowSprite();
}

void AlphaChannelSplitableImage::SetTextureRGB(Texture texture) {
    m_TextureRGB = std::move(texture);
    // This writes into the shared material, so another image that holds the same one gets the
    // picture too, but isn't redrawn by it.
    if (m_material) m_material->colour = m_TextureRGB;
    ShowSprite();
}

void AlphaChannelSplitableImage::SetTextureAlpha(Texture texture) {
    m_TextureAlpha = std::move(texture);
    if (m_material) m_material->alpha = m_TextureAlpha;
    ShowSprite();
}

void AlphaChannelSplitableImage::SetSpriteRGB(SpriteRef sprite) {
    if (m_IsCloneFromSplitDefaultMaterial && !m_TextureRGB) {
        if (sprite) engine::LogError("m_TextureRGB is null ");
        return;
    }
    // Pictures are compared by pointer, so an equal copy of the colour picture counts as foreign
    // and the image shows no sprite.
    const bool isForeign = m_IsCloneFromSplitDefaultMaterial && sprite && sprite->picture != m_TextureRGB;
    m_SpriteRGB = isForeign ? nullptr : std::move(sprite);
    ShowSprite();
}

void AlphaChannelSplitableImage::ShowSprite() {
    if (!m_SpriteRGB || !m_material || !m_material->alpha) return SetSprite(m_SpriteRGB);
    // Works on a copy, because the sprite is shared and must keep its own picture.
    engine::Sprite joined = *m_SpriteRGB;
    const Texture& colour = m_material->colour ? m_material->colour : joined.picture;
    // Each call joins every pixel again. Setting the sprite last saves work, as nothing is joined
    // while there is no sprite.
    joined.picture =
        std::make_shared<engine::Picture>(Join(*colour->GetPixels(), *m_material->alpha->GetPixels()));
    SetSprite(std::make_shared<const engine::Sprite>(std::move(joined)));
}

static const engine::RegisterComponent s_alphaChannelSplitableImage =
    engine::ComponentFields<AlphaChannelSplitableImage, engine::Image>("AlphaChannelSplitableImage")
        .Field("cloneMaterial", &AlphaChannelSplitableImage::SetCloneFromSplitDefaultMaterial);

}  // namespace game
