#pragma once
#include <algorithm>
#include <vector>

namespace game {

// A grid with a fixed number of columns, filled cell by cell and row by row.
template <class T>
class Table {
  public:
    explicit Table(int columns) : column(columns) { item.reserve(size_t(std::max(columns, 0))); }

    void AddCell(T cell) {
        item.push_back(std::move(cell));
        if (column > 0 && item.size() % size_t(column) == 0) ++row;
    }

    int GetIndexBuyXY(int x, int y) const { return x + y * column; }
    T& At(int x, int y) { return item.at(size_t(GetIndexBuyXY(x, y))); }
    T& At(int index) { return item.at(size_t(index)); }
    int Row() const { return row; }
    int Column() const { return column; }

    // Of a last row that isn't full, what there is goes.
    void RemoveRow(int index) {
        if (index < 0 || index >= row) return;
        const size_t begin = std::min(size_t(index) * size_t(column), item.size());
        const size_t end = std::min(begin + size_t(column), item.size());
        item.erase(item.begin() + ptrdiff_t(begin), item.begin() + ptrdiff_t(end));
        --row;
    }

    void RemoveColumn(int index) {
        if (index < 0 || index >= column) return;
        std::vector<T> kept;
        for (size_t i = 0; i < item.size(); ++i)
            if (int(i % size_t(column)) != index) kept.push_back(std::move(item[i]));
        item = std::move(kept);
        --column;
    }

  private:
    int row = 1;  // rows begun
    int column;
    std::vector<T> item;
};

}  // namespace game
