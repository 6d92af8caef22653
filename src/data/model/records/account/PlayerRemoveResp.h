#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The answer to the removal of a player.
struct PlayerRemoveResp {
    std::string success, http_code;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
