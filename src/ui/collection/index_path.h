/*
 * Names the elements of a list and describes where each one lies. An IndexPath gives the place in
 * the data, the layout attributes add frame, look and kind to it, and CollectionViewItemKey keeps
 * only what identifies an element, ready for use in a hashed container. The types are plain values
 * with memberwise equality, but their kinds are views of text that someone else has to keep alive.
 */
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/geometry.h"

namespace game {

// The position of an item: its section, and its row within it. Headers and footers are row 0 of their
// section.
struct IndexPath {
    int32_t row = 0;
    int32_t section = 0;

    friend bool operator==(const IndexPath&, const IndexPath&) = default;
    // Different paths may share a hash: row 2 of section 1 and row 1 of section 2 both give 3.
    // Equality tells them apart.
    size_t GetHash() const { return size_t(row + section); }
    std::string ToString() const {
        return "row:" + std::to_string(row) + ", section:" + std::to_string(section);
    }
};

enum class CollectionViewItemType { None = 0, Cell = 1, SupplementaryView = 2, DecorationView = 3 };

// What the layout says of one element: where it lies in the content, from the upper left corner, y growing
// downwards. Kinds are constants and therefore kept as views.
struct CollectionViewLayoutAttributes {
    static constexpr std::string_view CELL_KIND = "ZRCollectionElementKindCell";

    engine::Rect frame;
    float alpha = 1;
    bool hidden = false;
    IndexPath indexPath;
    std::string_view elementKind;
    CollectionViewItemType elementCategory = CollectionViewItemType::None;

    // The makers fill in identity only; the frame is left for the caller to set. Designated
    // initialisers must follow the order of the fields, so reordering those breaks the makers.
    static CollectionViewLayoutAttributes LayoutAttributesForCell(IndexPath indexPath) {
        return {.indexPath = indexPath,
                .elementKind = CELL_KIND,
                .elementCategory = CollectionViewItemType::Cell};
    }
    // `kind` isn't copied, so its text must outlive these attributes and any key made from them.
    static CollectionViewLayoutAttributes LayoutAttributesForSupplementaryView(std::string_view kind,
                                                                               IndexPath indexPath) {
        return {.indexPath = indexPath,
                .elementKind = kind,
                .elementCategory = CollectionViewItemType::SupplementaryView};
    }
    static CollectionViewLayoutAttributes LayoutAttributesForDecorationView(std::string_view kind,
                                                                            IndexPath indexPath) {
        return {.indexPath = indexPath,
                .elementKind = kind,
                .elementCategory = CollectionViewItemType::DecorationView};
    }

    friend bool operator==(const CollectionViewLayoutAttributes&,
                           const CollectionViewLayoutAttributes&) = default;
};

// Tells the shown elements apart.
struct CollectionViewItemKey {
    // Needed beside the path, since a header and the first cell of its section are both row 0.
    CollectionViewItemType type = CollectionViewItemType::None;
    IndexPath indexPath;
    std::string_view identifier;

    static CollectionViewItemKey ForLayoutAttributes(const CollectionViewLayoutAttributes& attributes) {
        // Goes by position, so it depends on the order of the three fields. Frame, alpha and
        // hidden stay out: an element that moves or fades keeps its key.
        return {attributes.elementCategory, attributes.indexPath, attributes.elementKind};
    }
    // Equals the key made from LayoutAttributesForCell with the same path, so a cell can be looked
    // up without its attributes.
    static CollectionViewItemKey ForCell(IndexPath indexPath) {
        return {CollectionViewItemType::Cell, indexPath, CollectionViewLayoutAttributes::CELL_KIND};
    }

    friend bool operator==(const CollectionViewItemKey&, const CollectionViewItemKey&) = default;
    struct Hash {
        size_t operator()(const CollectionViewItemKey& key) const {
            // The type is left out, which is allowed: equal keys still hash alike, and keys that
            // differ only in type are separated by the comparison.
            return 31 * key.indexPath.GetHash() + std::hash<std::string_view>()(key.identifier);
        }
    };
};

}  // namespace game
