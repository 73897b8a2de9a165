#pragma once
#include <string>
#include <utility>

#include "app/static_random.h"

namespace game {

// Small things that everybody does with lists. An empty list gives the element type's empty value.
class EnumerableExtension {
  public:
    template <class List>
    static typename List::value_type GetLast(const List& list) {
        return list.empty() ? typename List::value_type{} : list.back();
    }

    template <class List>
    static typename List::value_type PickRandom(const List& list) {
        if (list.empty()) return {};
        return list[size_t(StaticRandom::Next(0, int32_t(list.size())))];
    }

    template <class List>
    static typename List::value_type RemoveLast(List& list) {
        if (list.empty()) return {};
        auto last = std::move(list.back());
        list.pop_back();
        return last;
    }

    // "key=value&key=value" in the map's order; nothing is escaped.
    template <class Map>
    static std::string QueryString(const Map& dict) {
        std::string query;
        for (const auto& [key, value] : dict) {
            if (!query.empty()) query += '&';
            query += key;
            query += '=';
            query += value;
        }
        return query;
    }
};

}  // namespace game
