#pragma once

#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawList.h"

// Everything that is drawn, from back to front: by sorting layer, order, world z and the place in the tree. What
// was found in the tree is kept until the tree changes.
class DrawOrder {
public:
    // Objects or components came, went, moved to another place in the tree, or were switched on or off.
    static void TreeChanged() { _treeChanged = true; }

    // What a camera sees; without one, the canvases that lie over everything.
    static void Draw(DrawList& list, const Camera* camera);

private:
    struct Tree;
    static inline bool _treeChanged = true;
};
