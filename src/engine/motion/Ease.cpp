/*
 * Bends an even progress from 0 to 1 into the course of an easing. Eased works out shape and
 * direction from the position in EEase, so the order there must match the cases of SpeedingUp. The
 * bounce is written the other way round, as it slows down, and SpeedingUp mirrors it.
 */
#include "engine/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float EASE_PI = std::numbers::pi_v<float>;

float BounceOut(float p) {
    constexpr float STRENGTH = 7.5625f, STEP = 2.75f;
    if (p < 1 / STEP) return STRENGTH * p * p;
    if (p < 2 / STEP) return p -= 1.5f / STEP, STRENGTH * p * p + 0.75f;
    if (p < 2.5f / STEP) return p -= 2.25f / STEP, STRENGTH * p * p + 0.9375f;
    return p -= 2.625f / STEP, STRENGTH * p * p + 0.984375f;
}

// The ten shapes as they speed up; the others are these, mirrored.
float SpeedingUp(int shape, float p) {
    switch (shape) {
        case 0: return 1 - std::cos(p * EASE_PI / 2);
        case 1: return p * p;
        case 2: return p * p * p;
        case 3: return p * p * p * p;
        case 4: return p * p * p * p * p;
        // The power alone would start at about 0.001 instead of 0.
        case 5: return p == 0 ? 0 : std::exp2(10 * (p - 1));
        case 6: return 1 - std::sqrt(std::fmax(0.0f, 1 - p * p));
        case 7: return p == 0 || p == 1 ? p : -std::exp2(10 * (p - 1)) * std::sin((p - 1.075f) * EASE_PI / 0.15f);
        case 8: return p * p * (2.70158f * p - 1.70158f);  // goes back by a tenth first
        default: return 1 - BounceOut(1 - p);
    }
}

}  // namespace

float Eased(EEase ease, float part) {
    if (ease == EEase::LINEAR) return part;
    if (ease == EEase::OUT_QUAD) return part * (2 - part);

    // OUT_BACK is 26, so its shape is 25 / 3 = 8 and the remainder 1 mirrors it.
    int shape = (int(ease) - 1) / 3;
    switch ((int(ease) - 1) % 3) {
        case 0: return SpeedingUp(shape, part);
        case 1: return 1 - SpeedingUp(shape, 1 - part);
        default: return part < 0.5f ? SpeedingUp(shape, 2 * part) / 2 : 1 - SpeedingUp(shape, 2 - 2 * part) / 2;
    }
}
