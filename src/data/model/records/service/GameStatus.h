#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What the server says of itself. The game keeps these and reads none.
struct GameStatus {
    std::string ok, play;

    void Describe(Fields& field);
};

struct GameRsc {
    std::string id, url, crc;

    void Describe(Fields& field);
};

struct FailReason {
    std::string msg;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
