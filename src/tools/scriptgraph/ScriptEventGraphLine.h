#pragma once

#include "core/QORBehaviour.h"

// A thin rectangle that connects two boxes of the graph.
class ScriptEventGraphLine : public QORBehaviour {
public:
    void SetPositions(Vector2 from, Vector2 to);  // on the content
};
