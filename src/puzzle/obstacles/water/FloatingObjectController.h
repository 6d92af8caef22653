#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class FloatingObject;

// The leaves on the water of a stage. A block can stand on water only where one floats.
class FloatingObjectController {
public:
    void Init();
    void Clear();

    bool IsEmptyAt(int cell) const;  // no leaf, or one that has sunk; false off the board
    Ref<FloatingObject> GetFloatingObjectAt(int cell) const;

    // Along a waterway, and from its end to its beginning. Each reports one move to the waterway controller.
    void MoveFloatingObject(int from, int to, float seconds);
    void SinkRiseFloatingObject(int sinking, int rising, float seconds);

    // The water goes and comes.
    void SetDry(int cell);
    void SetWet(int cell, std::function<void()> onWet);

private:
    Ref<FloatingObject> CreateFloatingObjectAt(int cell, int type);

    std::vector<Ref<FloatingObject>> _floatingObjects;
};
