#pragma once

#include <optional>
#include <string_view>
#include <vector>

// A rectangle of cells that is struck at once.
struct InGameSplashAttackInfo {
    struct Size {
        int rows = 1, columns = 1;

        int CellCount() const { return rows * columns; }
        bool IsWide() const { return columns > rows; }
        static std::optional<Size> Read(std::string_view text);  // "3x11" is 3 rows; never larger than the board
        bool operator==(const Size&) const = default;
    };

    int index = 0;  // the cell at its top left
    Size size;

    std::vector<int> GetIndice() const;  // row by row; none beyond the board
};
