/*
 * Tells whether a clip calls an operation, at whatever time.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>

bool AnimationClip::Calls(std::string_view operation) const {
    return std::any_of(calls.begin(), calls.end(), [&](const Call& call) { return call.operation == operation; });
}
