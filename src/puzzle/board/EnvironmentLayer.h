#pragma once

#include "core/QORBehaviour.h"
#include "engine/ComponentClasses.h"

// What surrounds the board.
class EnvironmentLayer : public QORBehaviour {
public:
    void Init(bool /*isRestart*/) {}
    void Clear() {}
    void Shake(int /*blockType*/) {}                 // when a special block goes off
};

inline const bool knowsEnvironmentLayer = ComponentClasses::Add<EnvironmentLayer>("EnvironmentLayer");
