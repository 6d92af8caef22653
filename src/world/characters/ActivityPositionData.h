#pragma once

#include <string>

#include "engine/values/Json.h"
#include "world/TileIndexer.h"

// A cell of the map, and the script that a character plays there.
struct ActivityPositionData {
    explicit ActivityPositionData(const Json& node)
        : Index{node["index"]["x"].AsInt(), node["index"]["y"].AsInt()}, ScriptName(node["script_name"].View()) {}

    TileIndexer Index;
    std::string ScriptName;
};
