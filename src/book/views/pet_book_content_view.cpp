#include <algorithm>

#include "app/identifies.h"
#include "app/phrases.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "book/page_paths.h"
#include "book/views/book_content_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/views/pet_cell_view.h"
#include "proto/book_config.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/page_manager.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Torvane::Game::PBPetBandConfig;
using Torvane::Game::PBPetBookConfig;
using Torvane::Game::PBPetConfig;

// Opens the page of a pet. Its arrows lead through the whole list.
void OpenPet(const std::vector<int32_t>& petIds, int32_t petId) {
    ItemMap params;
    params.Set(Identifies::BOOK_PET_LIST, petIds);
    params.Set(Identifies::BOOK_PET_ID, petId);
    PageManager::OpenPage(PagePaths::PetBookDetail, params);
}

PetCellViewModel MakeBookCell(const PBPetConfig& pet, std::function<void(int32_t)> clickedAction) {
    const auto own = player<PetController>().GetPetModelByConfigID(pet.petid());
    PetCellViewModel cell;
    cell.petID = pet.petid();
    cell.quality = pet.petquality();
    cell.isObtain = own != nullptr;
    cell.stars = own ? own->PetStar() : pet.petstarlevel();
    cell.cardsRefrence = IconLookups::GetPetImageByAvatarName(pet.petavatarresourcename());
    cell.clickedAction = std::move(clickedAction);
    return cell;
}

void ShowPets(engine::Node& row, const std::vector<PetCellViewModel>& pets) {
    ShowCells<PetCellView>(row, "PetCell", pets, [](PetCellView& cell, const PetCellViewModel& pet) {
        cell.UpdateBookContent(pet);
    });
}

}  // namespace

// The pets of a quality, sixteen a page; those whom the player hasn't met yet lie in the dark.
class PetBookContentView : public BookContentView {
  public:
    PetBookContentView() : BookContentView(16) {}

    void OnActivate() override {
        BookContentView::OnActivate();
        BindClick("FetterBtn", [] { TurnBookTo(BookPageType::PetFetter); });
    }

  protected:
    std::optional<int> ListClass(int32_t quality) override {
        m_petIds.clear();
        for (const PBPetBookConfig& page : GetAllConfigs<PBPetBookConfig>()) {
            const auto* pet = GetConfig<PBPetConfig>(page.petid());
            if (pet && (quality == 0 || pet->petquality() == quality)) m_petIds.push_back(pet->petid());
        }
        std::ranges::sort(m_petIds);
        return int(m_petIds.size());
    }
    void ShowPage() override {
        std::vector<PetCellViewModel> cells;
        for (const int32_t id : GetPage(m_petIds))
            cells.push_back(MakeBookCell(*GetConfig<PBPetConfig>(id),
                                         [this](int32_t petId) { OpenPet(m_petIds, petId); }));
        if (engine::Node* grid = GetNode().Find("Content/Grid")) ShowPets(*grid, cells);
    }

  private:
    std::vector<int32_t> m_petIds;
};

// A band: pets who are friends.
struct PetFetterBookItemCellViewModel {
    int32_t bandId = 0;
    std::string effect;  // what they make of each other when they fight together
    std::vector<PetCellViewModel> petModels;
};

class PetFetterBookItemCellView : public BaseView {
  public:
    void UpdateContent(const PetFetterBookItemCellViewModel& model) {
        SetText("top/title", GetText(fmt::format("book.pet.fetter.name.{}", model.bandId)));
        SetText("effect", model.effect);
        if (engine::Node* row = GetNode().Find("pet")) ShowPets(*row, model.petModels);
    }
};

// Not all friends need to win the same.
std::string DescribeFriendship(const std::vector<PetCellViewModel>& friends) {
    std::vector<int32_t> effects;
    for (const PetCellViewModel& pet : friends)
        for (const PetBand& band : PetModel(pet.petID).GetBands())
            if (band.activeBandIds.size() + 1 == friends.size() &&
                std::ranges::all_of(band.activeBandIds,
                                    [&](int32_t id) {
                                        return std::ranges::count(friends, id, &PetCellViewModel::petID) > 0;
                                    }) &&
                std::ranges::count(effects, band.attriteuteId) == 0)
                effects.push_back(band.attriteuteId);
    std::string text;
    for (const int32_t effect : effects) text = AddToList(text, PetTexts::GetPetAttirbuteDescString(effect));
    return text.empty() ? "" : GetText("pet.bandattribute.desc") + text;
}

// All bands, two a page. A tab leads back to the pets of its quality.
class PetFetterBookContentView : public BookContentView {
  public:
    PetFetterBookContentView() : BookContentView(2) {}

    void OnActivate() override {
        BookContentView::OnActivate();
        BindClick("PetBtn", [] { TurnBookTo(BookPageType::Pet); });
    }

  protected:
    std::optional<int> ListClass(int32_t quality) override {
        if (quality >= 0) {
            TurnBookTo(BookPageType::Pet, false);
            return std::nullopt;
        }
        m_bands.clear();
        for (const PBPetBandConfig& band : GetAllConfigs<PBPetBandConfig>()) m_bands.push_back(&band);
        std::ranges::sort(m_bands, {}, [](const PBPetBandConfig* band) { return band->petband(); });
        return int(m_bands.size());
    }
    void ShowPage() override {
        std::vector<PetFetterBookItemCellViewModel> cards;
        for (const PBPetBandConfig* band : GetPage(m_bands)) {
            PetFetterBookItemCellViewModel& card = cards.emplace_back();
            card.bandId = band->petband();
            for (const auto& member : Column(band->petbandneedpetid()))
                if (const auto* pet = GetConfig<PBPetConfig>(member.value()))
                    card.petModels.push_back(MakeBookCell(*pet, [](int32_t id) { OpenPet({id}, id); }));
            std::ranges::sort(card.petModels, {}, &PetCellViewModel::petID);
            card.effect = DescribeFriendship(card.petModels);
        }
        if (engine::Node* grid = GetNode().Find("Content/Grid"))
            ShowCells<PetFetterBookItemCellView>(*grid, "PetFetterBookItemCell", cards);
    }

  private:
    std::vector<const PBPetBandConfig*> m_bands;
};

static const engine::RegisterComponent s_petBookContentView =
    engine::ComponentFields<PetBookContentView>("PetBookContentView");
static const engine::RegisterComponent s_petFetterBookItemCellView =
    engine::ComponentFields<PetFetterBookItemCellView>("PetFetterBookItemCellView");
static const engine::RegisterComponent s_petFetterBookContentView =
    engine::ComponentFields<PetFetterBookContentView>("PetFetterBookContentView");

}  // namespace game
