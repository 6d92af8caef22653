#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The hero's gauge, which takes the place of the start button's caption.
// Not built: hero
class HeroStart : public QORBehaviour {
public:
    void Init(std::function<void()> /*onCreated*/, std::function<void()> /*onDestroyed*/) {}
};

COMPONENT(HeroStart);
