/*
 * Computes three ease-in curves itself and derives their out and in-out forms by mirroring, so
 * that each shape is written down once. Eases outside these three families are passed on to Eased.
 */
#include "core/geometry/Easings.h"

#include <cmath>
#include <numbers>

namespace {

// Four parabolas that meet at their borders: at 4/11 the first and the second both give 1. The
// curve ends with the bounces, so the ease-in form is this one mirrored.
float Bounce(float p) {
    if (p < 4 / 11.0f) return 121 * p * p / 16;
    if (p < 8 / 11.0f) return 363 / 40.0f * p * p - 99 / 10.0f * p + 17 / 5.0f;
    if (p < 9 / 10.0f) return 4356 / 361.0f * p * p - 35442 / 1805.0f * p + 16061 / 1805.0f;
    return 54 / 5.0f * p * p - 513 / 25.0f * p + 268 / 25.0f;
}

float IntoMotion(EEase ease, float p) {
    constexpr float PI = std::numbers::pi_v<float>;
    switch (ease) {
        case EEase::IN_ELASTIC: return std::sin(13 * PI / 2 * p) * std::exp2(10 * (p - 1));
        case EEase::IN_BACK: return p * p * p - p * std::sin(p * PI);
        default: return 1 - Bounce(1 - p);
    }
}

}  // namespace

float Easings::Interpolate(float part, EEase ease) {
    if (ease == EEase::IN_OUT_EXPO) return Eased(EEase::IN_EXPO, part);
    for (EEase in : {EEase::IN_ELASTIC, EEase::IN_BACK, EEase::IN_BOUNCE}) {
        if (ease == in) return IntoMotion(in, part);
        // The three forms of a family must follow each other in EEase as in, out, in-out.
        if (int(ease) == int(in) + 1) return 1 - IntoMotion(in, 1 - part);
        if (int(ease) == int(in) + 2)
            return part < 0.5f ? IntoMotion(in, 2 * part) / 2 : 1 - IntoMotion(in, 2 - 2 * part) / 2;
    }
    return Eased(ease, part);
}
