/*
 * Turns a constant acceleration into a distance for each frame. WarmUp begins a way,
 * UpdateVelocity is meant for each frame of it, and after SlowDown the reported speed fades by
 * frames, so a fall that resumes quickly keeps part of it.
 */
#include "puzzle/cycle/BlockSlidingVelocity.h"

#include <algorithm>
#include <iterator>

#include "engine/Time.h"
#include "puzzle/BoardConfig.h"

static constexpr float ACCELERATION = GameConfig::BLOCK_SLIDING_ACCELERATION;
static constexpr float SPEED_LEFT[] = {1, 1, 0.97f, 0.88f, 0.61f};  // by frames since the landing

void BlockSlidingVelocity::WarmUp(float initialSpeed) {
    // Read before Clear, which wipes the speed and the landing frame.
    const float speedLeft = GetCurrentVelocity();
    Clear();
    _currentVelocity = speedLeft;
    _initialSpeed = std::max(initialSpeed, speedLeft);
}

void BlockSlidingVelocity::UpdateVelocity(float seconds) {
    _movingTotalDuration += seconds;
    _currentVelocity = _initialSpeed + ACCELERATION * _movingTotalDuration;

    // The distance follows from the speeds: from 2 to 6 at an acceleration of 4 it is (36 - 4) / 8
    // = 4 units.
    const float travelled = (_currentVelocity * _currentVelocity - _initialSpeed * _initialSpeed) / (2 * ACCELERATION);
    const float total = BLOCK_MOVE_SPEED_DEFAULT + travelled;
    const float longest = GameConfig::BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME * seconds;
    _movingCurrentFrameDistance = std::min(total - _movingTotalDistance, longest);
    // What the limit cuts off is not made up in later frames.
    _movingTotalDistance = total;
}

void BlockSlidingVelocity::ResetCurrentVelocity(float speed) {
    _currentVelocity = speed;
    _movingTotalDistance = 0;
    _movingTotalDuration = std::max(speed - _initialSpeed, 0.0f) / ACCELERATION;
}

void BlockSlidingVelocity::SlowDown() { _landedFrame = Time::frame; }

float BlockSlidingVelocity::GetCurrentVelocity() const {
    if (_landedFrame < 0) return _currentVelocity;
    const auto frames = size_t(Time::frame - _landedFrame);
    // With a speed of 10, two frames after the landing give 9.7, four give 6.1 and five give 0.
    return frames < std::size(SPEED_LEFT) ? _currentVelocity * SPEED_LEFT[frames] : 0;
}
