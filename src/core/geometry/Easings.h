#pragma once

#include "engine/motion/Ease.h"

// The curves of the world camera. They swing and bounce harder than those of tweens; the others are the same.
namespace Easings {

float Interpolate(float part, EEase ease);

}
