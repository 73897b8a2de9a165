#pragma once
#include <memory>
#include <string>
#include <vector>

#include "app/ordered_map.h"
#include "ui/collection/row_list.h"

namespace game {

struct PetModel;

// A band: friends of a pet, who make it stronger when they are there.
struct PetBandItemCellViewModel {
    bool active = false;  // all are there
    std::string desc;
    OrderedMap<int32_t, bool> relationPetMaps;  // whether each of them is there
};

class PetBandItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const PetBandItemCellViewModel& model);
};

// A pet's bands, for a list of them.
std::vector<PetBandItemCellViewModel> ListBands(const PetModel& pet,
                                                const std::function<bool(int32_t petId)>& isThere);

}  // namespace game
