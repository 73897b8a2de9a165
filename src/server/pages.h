#pragma once
#include <algorithm>
#include <vector>

namespace server {

// Takes one page of a list, counted from 1, and tells the answer how many there are. The game shows ten at a
// time.
template <class Item, class Reply>
std::vector<Item> TakePage(const std::vector<Item>& all, int page, Reply& reply, int size = 10) {
    reply.set_totalpage((int(all.size()) + size - 1) / size);
    const int begin = std::clamp((std::max(page, 1) - 1), 0, reply.totalpage()) * size;
    const int end = std::min(begin + size, int(all.size()));
    return begin < end ? std::vector<Item>(all.begin() + begin, all.begin() + end) : std::vector<Item>();
}

}  // namespace server
