#pragma once

#include <string_view>
#include <vector>

#include "engine/values/Fields.h"

class StageData;

// A tram line: its rails from one tunnel to the other.
struct TramData {
    TramData() = default;
    explicit TramData(int cell) : index(cell), srcTunnelIndex(cell), dstTunnelIndex(-1) {}

    int index = 0;
    int srcTunnelIndex = 0;
    int dstTunnelIndex = 0;
    std::vector<int> way;        // in the direction in which the trams drive
    std::vector<int> tramCount;  // the cars of each train, in the order in which they come

    // EDirection out of the source tunnel and into the destination tunnel; NONE when the way doesn't touch it.
    int SrcTunnelDirection() const;
    int DstTunnelDirection() const;

    std::string_view Nonsense(const StageData& stage) const;  // why no train can run on it; empty when one can

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("src", srcTunnelIndex);
        field("dst", dstTunnelIndex);
        FIELDS(field, way);
        field("tram_count", tramCount);
    }
};
