#pragma once

#include <vector>

#include "engine/values/Fields.h"

// A tram line: its rails from one tunnel to the other.
struct TramData {
    TramData() = default;
    explicit TramData(int cell) : index(cell), srcTunnelIndex(cell), dstTunnelIndex(-1) {}

    int index = 0;
    int srcTunnelIndex = 0;
    int dstTunnelIndex = 0;
    std::vector<int> way;        // in the direction in which the trams drive
    std::vector<int> tramCount;  // the cars of each train, in the order in which they come

    void Describe(Fields& field) {
        field("index", index);
        field("src", srcTunnelIndex);
        field("dst", dstTunnelIndex);
        field("way", way);
        field("tram_count", tramCount);
    }
};
