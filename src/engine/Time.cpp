#include "engine/Time.h"

#include <algorithm>
#include <array>

#include "engine/DrivenDate.h"

namespace Time {

namespace {

// Falling blocks move by the mean of the last frames, so that one late frame is not seen as a jerk.
constexpr int SMOOTHED_FRAMES = 6;
std::array<double, SMOOTHED_FRAMES> lastFrames;
int lastCount = 0;

double Smooth(double seconds) {
    lastFrames[size_t(lastCount++ % SMOOTHED_FRAMES)] = seconds;
    int count = std::min(lastCount, SMOOTHED_FRAMES);
    double sum = 0;
    bool steady = true;
    for (int i = lastCount - count; i < lastCount; ++i) {  // the oldest first, so that equal frames give equal bits
        sum += lastFrames[size_t(i % SMOOTHED_FRAMES)];
        steady &= lastFrames[size_t(i % SMOOTHED_FRAMES)] == seconds;
    }
    return steady ? seconds : sum / count;  // exactly the frame time at a steady rate
}

}  // namespace

void Advance(double seconds, bool driven) {
    ++frame;
    real += seconds;
    if (driven) DrivenDate::Advance(TimeSpan::FromSeconds(seconds));
    double counted = driven ? seconds : std::min(seconds, LONGEST_FRAME);
    delta = counted * scale;
    smooth = Smooth(counted) * scale;
    scene += delta;
}

void Reset() {
    delta = smooth = real = scene = 0;
    frame = 0;
    scale = 1;
    lastCount = 0;
}

}  // namespace Time
