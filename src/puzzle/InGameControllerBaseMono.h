#pragma once

#include "core/QORBehaviour.h"

// Base of the controllers of one stage. The stage makes each of them on an object of its own when it is built, and
// disposes of them when it is left.
class InGameControllerBaseMono : public QORBehaviour {
public:
    virtual void Init() {}      // right after it was made
    virtual void PostInit() {}  // when all controllers are there
    virtual void Clear() {}
    virtual void Dispose() {
        Clear();
        GameObject::Destroy(gameObject);
    }
};
