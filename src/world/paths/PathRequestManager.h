#pragma once

#include <deque>

#include "engine/objects/Component.h"
#include "world/paths/Pathfinding.h"

// Answers requests for paths on the world map, in their order and never inside the call that asked.
class PathRequestManager : public Component {
public:
    static Ref<PathRequestManager> Instance();  // made on first use; it sleeps and ends with the map

    void RequestPath(const PathRequest& request);
    void FinishedProcessingPath(PathResult result);

protected:
    void Update() override;

private:
    static inline Ref<PathRequestManager> _instance;

    Pathfinding _pathfinding;
    std::deque<PathResult> _results;
};
