#pragma once
#include <functional>

#include "app/custom_double.h"
#include "engine/draw/sprite.h"
#include "ui/collection/collection_view.h"

namespace Torvane::Game {
class PBPetConfig;
}

namespace game {

struct PetModel;

struct PetCellViewModel {
    int32_t level = 1;
    int32_t stars = 0;
    int32_t petID = 0;
    int32_t classTypeID = 0;  // its tab: the quality of a pet, or PetClassConfig::FRAGMENTS
    int32_t quality = 0;
    bool isNew = false;
    bool canStarup = false;
    bool isSelected = false;
    engine::SpriteRef cardsRefrence;  // its face
    bool isObtain = false;            // else there are only fragments of it
    CustomDouble fragmentsCount, fragmentsUpgrate;
    std::function<void(int32_t)> clickedAction;  // hears of a tap
};

PetCellViewModel MakePetCell(const PetModel& pet);
// A pet that hasn't hatched.
PetCellViewModel MakePetCell(const Torvane::Game::PBPetConfig& pet, CustomDouble fragments);

// The best ones first; negative when x comes before y.
struct PetCelComeparer {
    static int Compare(const PetCellViewModel& x, const PetCellViewModel& y);
};

// A pet in a list, or the fragments from which it will hatch.
class PetCellView : public CollectionViewCell {
  public:
    // A tap shows it on the pet page, or tells about one that hasn't hatched.
    void UpdateContent(const PetCellViewModel& model);
    // As the collection book shows it: without its level, and dark until the player has it.
    void UpdateBookContent(const PetCellViewModel& model);
    // A mere portrait.
    void UpdateContent(int32_t petConfigID);

  private:
    void ShowIcon(const PetCellViewModel& model, const std::string& text, engine::Vec2 size);
    void SetAction(std::function<void()> action);
    void OnButtonClicked();

    PetCellViewModel m_viewModel;
};

}  // namespace game
