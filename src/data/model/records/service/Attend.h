#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The days on which the player has come. It is kept, and no feature reads it.
struct Attend {
    std::string last, times, start;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
