#pragma once

#include <vector>

#include "engine/Fields.h"

// A tram line: its rails from one tunnel to the other.
struct TramData {
    explicit TramData(int cell = 0) : index(cell), srcTunnelIndex(cell) {}

    int index;
    int srcTunnelIndex;
    int dstTunnelIndex = -1;
    std::vector<int> way;               // in the direction in which the trams drive
    std::vector<int> tramCount;         // the cars of each train, in the order in which they come

    void Describe(Fields& field) {
        field("index", index);
        field("src", srcTunnelIndex);
        field("dst", dstTunnelIndex);
        field("way", way);
        field("tram_count", tramCount);
    }
};
