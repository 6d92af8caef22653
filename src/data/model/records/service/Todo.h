#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// Something that the server wants the player to do. It is kept, and no feature reads it.
struct Todo {
    std::string id, title, data;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
