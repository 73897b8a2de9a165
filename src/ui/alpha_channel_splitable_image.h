#pragma once
#include <memory>

#include "engine/ui/image.h"

namespace game {

// How an image is painted when its colour and its transparency lie in two pictures.
struct SplitMaterial {
    std::shared_ptr<engine::Picture> colour;
    std::shared_ptr<engine::Picture> alpha;
};

// An image whose colour and transparency lie in two pictures: large ones take less room that way.
class AlphaChannelSplitableImage : public engine::Image {
  public:
    using Texture = std::shared_ptr<engine::Picture>;

    bool isAlphaChannelSplit = true;

    bool isCloneFromSplitDefaultMaterial() const { return m_IsCloneFromSplitDefaultMaterial; }
    // When set, the image gets a material of its own, still without pictures.
    void SetCloneFromSplitDefaultMaterial(bool isClone);
    const Texture& textureRGB() const { return m_TextureRGB; }
    void SetTextureRGB(Texture texture);
    const Texture& textureAlpha() const { return m_TextureAlpha; }
    void SetTextureAlpha(Texture texture);
    const engine::SpriteRef& spriteRGB() const { return m_SpriteRGB; }
    // With a material of its own, the image shows only sprites of its colour picture.
    void SetSpriteRGB(engine::SpriteRef sprite);
    const std::shared_ptr<SplitMaterial>& material() const { return m_material; }
    void SetMaterial(std::shared_ptr<SplitMaterial> material);

  private:
    void ShowSprite();

    bool m_IsCloneFromSplitDefaultMaterial = false;
    Texture m_TextureRGB;
    Texture m_TextureAlpha;
    engine::SpriteRef m_SpriteRGB;
    std::shared_ptr<SplitMaterial> m_material;
};

}  // namespace game
