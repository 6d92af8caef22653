#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A reward that may lie hidden in the game of finding Wendel.
struct WendelHvn {
    int id = 0;
    int group = 0;
    int group_limit = 0;  // so many of its group are hidden at most
    std::string item_ids;
    int percentage = 0;  // 0: it is always hidden; more: as good as never

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
