#pragma once

#include <stdexcept>
#include <vector>

// Whole numbers in rows and columns, such as the bubbles of a level. A place outside throws std::out_of_range.
class IntGrid {
 public:
  IntGrid() = default;
  IntGrid(int rows, int columns) : rows(rows), columns(columns), cells(static_cast<size_t>(rows) * columns) {}

  int Rows() const { return rows; }
  int Columns() const { return columns; }
  int& At(int row, int column) { return cells[Place(row, column)]; }
  int At(int row, int column) const { return cells[Place(row, column)]; }

  bool operator==(const IntGrid&) const = default;

 private:
  size_t Place(int row, int column) const {
    if (row < 0 || row >= rows || column < 0 || column >= columns) throw std::out_of_range("no such place in the grid");
    return static_cast<size_t>(row) * columns + column;
  }

  int rows = 0;
  int columns = 0;
  std::vector<int> cells;
};
