#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapData.h"
#include "puzzle/obstacles/trams/TramData.h"
#include "puzzle/stage/CellType.h"
#include "puzzle/stage/NormalStickData.h"

// What the stage puts on the obstacle layer: pretzels, sticks, trams and bubble wrap.
class ObstacleData {
public:
    // Any of them, by EObstacleType. A pretzel replaces the one that is there, a tram line gets its way later, and
    // bubble wrap covers this cell alone.
    void AddObstacle(int cell, int type);
    void RemoveObstacle(int cell);  // all that this cell has, but for sticks
    int GetObstacleTypeAt(int cell) const;

    const std::vector<CellType>& LightObstacles() const { return _lightObstacles; }
    bool HasPretzelData() const { return !_lightObstacles.empty(); }

    const std::vector<NormalStickData>& StickDatas() const { return _normalSticks; }
    bool HasStickData() const { return !_normalSticks.empty(); }
    bool HasStickDataAt(int a, int b) const;  // in either order
    void AddStickData(const NormalStickData& stick) { _normalSticks.push_back(stick); }
    void RemoveStickData(int a, int b);

    const std::vector<TramData>& TramDatas() const { return _tramDatas; }
    const TramData* GetTramDataAt(int cell) const;
    const TramData* HasTunnelAt(int cell) const;  // the line that starts or ends in this cell
    void AddTramData(TramData tram) { _tramDatas.push_back(std::move(tram)); }
    void RemoveTramData(int cell);

    // Each list of cells is one sheet, and a cell lies under one sheet at most.
    const std::vector<BubbleWrapData>& BubbleWrapDatas() const { return _bubbleWrapDatas; }
    bool HasBubbleWrapData() const { return !_bubbleWrapDatas.empty(); }
    const BubbleWrapData* GetBubbleWrapDataIncluding(int cell) const;
    void AddBubbleWrapData(int cell);
    void AddBubbleWrapData(BubbleWrapData group) { _bubbleWrapDatas.push_back(std::move(group)); }
    void RemoveBubbleWrapData(int cell);  // what is left may fall apart into several sheets
    void SeparateBubbleWraps();           // sheets of a file whose cells don't hang together

    void Describe(Fields& field) {
        field("stick_data", _normalSticks, Fields::UNLESS_EMPTY);
        field("light_obstacles", _lightObstacles, Fields::UNLESS_EMPTY);
        field("tram", _tramDatas, Fields::UNLESS_EMPTY);
        field("bubble_wrap", _bubbleWrapDatas, Fields::UNLESS_EMPTY);
    }
    void DecodeFromCustomData(const Json& json);

private:
    std::vector<NormalStickData> _normalSticks;
    std::vector<CellType> _lightObstacles;
    std::vector<TramData> _tramDatas;
    std::vector<BubbleWrapData> _bubbleWrapDatas;
};
