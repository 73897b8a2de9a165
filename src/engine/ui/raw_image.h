#pragma once
#include "engine/ui/image.h"

namespace engine {

class Picture;

// Shows a whole picture that belongs to no sheet, such as a downloaded one; without one, nothing is seen.
class RawImage : public Image {
  public:
    const std::shared_ptr<Picture>& GetPicture() const { return m_picture; }
    void SetPicture(std::shared_ptr<Picture> picture);

    void OnDraw(DrawContext& context) override;

  private:
    std::shared_ptr<Picture> m_picture;
};

}  // namespace engine
