#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/values/Text.h"

// Lists and grids as one line of text, for logs and tools.
namespace ArrayUtil {

inline void AppendItem(std::string& line, const std::string& item) {
    if (!line.empty()) line += ',';
    line += item;
}

template <class T> std::string ListToString(const std::vector<T>& list) {  // "1, 2, 3"
    std::vector<std::string> items;
    for (const T& item : list) items.push_back(Text::Value(item).ToText());
    return Text::Join(items, ", ");
}

// The first rows of a grid that is kept as one list, row by row: "1,2,3,4".
template <class T> std::string ArrayToString(const std::vector<T>& grid, int rows, int columns) {
    std::string line;
    for (int i = 0; i < rows * columns; ++i) AppendItem(line, Text::Value(grid.at(std::size_t(i))).ToText());
    return line;
}

// Row by row too, of a grid that is kept as a list of columns. A pointer or optional value that is empty is "null".
template <class T> std::string TwoDArrayToString(const std::vector<std::vector<T>>& columns) {
    std::string line;
    for (std::size_t row = 0; !columns.empty() && row < columns[0].size(); ++row) {
        for (const auto& column : columns) {
            const T& item = column.at(row);
            if constexpr (requires { *item; }) AppendItem(line, item ? Text::Value(*item).ToText() : "null");
            else AppendItem(line, Text::Value(item).ToText());
        }
    }
    return line;
}

}  // namespace ArrayUtil
