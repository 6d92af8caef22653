#pragma once

#include <string>

#include "engine/Math.h"

class Fields;
class Json;

namespace ServerDatas {

// How the story has left a character of the world map.
struct Character {
    std::string id;
    std::string current_skin;  // empty for his usual one
    std::string status, tm;
    bool Fixed = false;  // he stands at Index, with Animation and Direction
    bool Visible = false;
    std::string Animation, Direction, world_id;

    Vector2 Index() const;  // his cell

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;

private:
    std::string _index = "0,0";
};

}  // namespace ServerDatas
