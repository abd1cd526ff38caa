#pragma once

#include <vector>

namespace tarnhold {

// The cells of the ellipse inside a bound of one size, row by row: each row lacks the same number at both ends.
class EllipseRows {
public:
    // from the first cell to the last: 0 for a single one
    EllipseRows(int width, int height);

    bool hasSize(int width, int height) const { return width == _width && height == _height; }
    int insetOf(int row) const { return row < static_cast<int>(_insets.size()) ? _insets[row] : findInset(row); }

private:
    int findInset(int row) const;

    int _width, _height;
    std::vector<int> _insets;
};

}  // namespace tarnhold
