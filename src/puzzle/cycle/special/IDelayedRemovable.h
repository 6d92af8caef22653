#pragma once

// A block that removes itself some time after it was hit.
class IDelayedRemovable {
public:
    virtual ~IDelayedRemovable() = default;
    virtual void KeepRemoving() = 0;  // after an interruption
};
