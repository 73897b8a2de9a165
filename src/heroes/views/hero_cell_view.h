#pragma once
#include <string>

#include "engine/draw/sprite.h"
#include "ui/collection/collection_view.h"

namespace game {

struct HeroCellViewModel {
    std::string heroUUID;
    int32_t level = 0;
    int32_t starts = 0;
    int32_t classTypeID = 0;
    bool isNew = false;
    engine::SpriteRef cardsRefrence;  // his face
};

// A hero in a list: his face, stars and level. A tap shows him on the hero page.
class HeroCellView : public CollectionViewCell {
  public:
    void UpdateContent(const HeroCellViewModel& model);
    // A mere portrait of a hero as he joins a player.
    void UpdateContent(int32_t heroConfigID);

  private:
    void ShowHero(engine::SpriteRef face, int32_t stars, int32_t level, engine::Vec2 size);
    void OnButtonClicked();

    HeroCellViewModel m_viewModel;
};

}  // namespace game
