#include "engine/ui/raw_image.h"

#include "engine/draw/picture.h"
#include "engine/scene/component_type.h"

namespace engine {

void RawImage::SetPicture(std::shared_ptr<Picture> picture) {
    m_picture = std::move(picture);
    if (!m_picture) return SetSprite(nullptr);
    const auto pixels = m_picture->GetPixels();
    SetSprite(std::make_shared<const Sprite>(
        Sprite{.picture = m_picture, .width = pixels->width, .height = pixels->height}));
}

void RawImage::OnDraw(DrawContext& context) {
    if (m_picture) Image::OnDraw(context);
}

static const RegisterComponent s_rawImage = ComponentFields<RawImage, Image>("RawImage");

}  // namespace engine
