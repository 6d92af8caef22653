#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/stage/NormalStickData.h"

class Stick;

// The walls between the cells of a stage: no block moves through one, and nothing removes them.
class StickController {
public:
    void Init();
    void Clear();

    // Between diagonal neighbours only when both ways around the corner are walled off.
    bool HasStickDataBetween(int cell, int other) const;
    bool HasStickBetweenAdjacentIndice(int cell, int other) const;  // one stick joins just these two

private:
    std::vector<Ref<Stick>> _sticks;
    // A flat copy of the sticks' data, since every step of every falling block reads it.
    std::vector<NormalStickData> _walls;
};
