#pragma once

#include "core/QORBehaviour.h"

// A bubble that pops.
class BubbleWrapEffect : public QORBehaviour {
public:
    void Clear() {}
};
