#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A pretzel that holds the block of its cell.
// Not built: pretzels
class PretzelObject : public QORBehaviour {
public:
    void Clear() {}
};

inline const bool knowsPretzelObject = ComponentClasses::Add<PretzelObject>("PretzelObject");
