#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A cell of the sea.
// Not built: the sea
class SealSeaTile : public QORBehaviour {
public:
    void Clear(bool /*isRestart*/ = false) {}
    void Draw() {}
};

inline const bool knowsSealSeaTile = ComponentClasses::Add<SealSeaTile>("SealSeaTile");
