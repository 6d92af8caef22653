#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Fields;

namespace ServerStatics {

// A picture of Wendel as he hides under the cells of his puzzle.
struct WendelTypeHvn {
    static constexpr int BOARD_COLUMNS = 9, BOARD_ROWS = 6;

    struct Shape {
        int width = 0, height = 0;
        std::vector<bool> covers;  // row by row from the top left
    };

    int id = 0;
    std::string img_name;
    std::string size;  // "3x2"
    std::string data;  // "0,1,0,1,1,1": 1 where he is; may have line breaks

    // The first picture whose name contains a level's `wendel` and that has a shape, or null.
    static std::shared_ptr<WendelTypeHvn> Find(std::string_view wendel);
    std::optional<Shape> GetShape() const;  // none when it doesn't fit the board, or cells are missing
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
