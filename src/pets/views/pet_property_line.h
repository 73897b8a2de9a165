#pragma once
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "ui/collection/collection_view.h"

namespace game {

// Two attributes side by side; an id of 0 leaves the right half empty.
struct CollectionablePropertyLineCellViewModel {
    int32_t leftPropertyID = 0, rightPropertyID = 0;
    std::string leftName, rightName, leftValue, rightValue;
};

// A line of a pet's attributes. Holding one tells what it means.
class CollectionablePropertyLineCellView : public CollectionViewCell {
  public:
    void UpdateContent(const CollectionablePropertyLineCellViewModel& model);
};

// Puts it beside the last one, or begins a new line.
void AddProperty(std::vector<CollectionablePropertyLineCellViewModel>& lines, int32_t attributeId,
                 CustomDouble value);

// All attributes of a table, two on a line.
template <class Table>
std::vector<CollectionablePropertyLineCellViewModel> MakePropertyLines(const Table& attributes) {
    std::vector<CollectionablePropertyLineCellViewModel> lines;
    for (const auto& [id, value] : attributes) AddProperty(lines, id, value);
    return lines;
}

}  // namespace game
