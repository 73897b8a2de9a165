#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "heroes/hero_clothes_parts_order.h"
#include "ui/collection/collection_view.h"

namespace game {

struct HeroModel;

// One skin that a hero could wear.
struct HeroClothesViewModel {
    std::string heroUUID;
    bool IsUnknown = false;  // the player doesn't own it
    bool IsEquipt = false;
    int32_t Rare = 0;  // 0 ordinary, 1 rare
    int32_t skinID = 0;
    HeroClothesPartsOrder skinType{};
    engine::SpriteRef Icon;
};
// All that his class has for this part of his outfit, in the order of the table. A skin without a row is left
// out.
std::vector<HeroClothesViewModel> ListClothes(const HeroModel& hero, HeroClothesPartsOrder part);
// Lets a hero of the player's wear a skin, and saves him. Everybody hears of it.
void DressHero(const std::string& heroUUID, HeroClothesPartsOrder part, int32_t skinID);

// A skin's icon in its frame.
class HeroDetailClothesTabCell : public CollectionViewCell {
  public:
    // A tap tells more of it. With CheckImage the worn one is marked.
    void UpdateContent(const HeroClothesViewModel& model, bool CheckImage);
    // Only to be seen.
    void UpdateContent(int32_t skinId);

  private:
    void SetBorder(int32_t rare);
    void ShowIcon(const engine::SpriteRef& icon);
};

}  // namespace game
