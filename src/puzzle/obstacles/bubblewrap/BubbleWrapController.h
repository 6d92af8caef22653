#pragma once

#include "engine/objects/Object.h"

class BubbleWrap;

// The sheets of bubble wrap of a stage. A hit on one cell runs through its whole sheet.
// Not built: bubble wrap
class BubbleWrapController {
public:
    void Init() {}
    void Clear() {}

    bool HasBubbleWrapAt(int /*cell*/) const { return false; }
    bool HasBubbleWrapGotAttackedAt(int /*cell*/) const { return false; }
    bool HasAttackingBubble() const { return false; }
    Ref<BubbleWrap> GetBubbleWrapAt(int /*cell*/) const { return nullptr; }

    void AttackAt(int /*cell*/) {}
    void DisplayBubbleWrapTension(int /*groupId*/) {}
    void CheckAllRemoved(int /*groupId*/) {}
};
