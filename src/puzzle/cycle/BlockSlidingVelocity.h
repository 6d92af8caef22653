#pragma once

// The speed of a falling block, in board units a second, and how far it comes in a frame.
class BlockSlidingVelocity {
public:
    void WarmUp(float initialSpeed);  // or with what is left from the last fall, if that is more
    void UpdateVelocity(float seconds);
    void ResetCurrentVelocity(float speed);  // takes the speed of the block ahead
    void SlowDown();                         // it has landed, and is at rest after five frames
    void Clear() { *this = {}; }

    float GetCurrentVelocity() const;
    float GetCurrentDistance() const { return _movingCurrentFrameDistance; }
    float GetTotalDistance() const { return _movingTotalDistance; }

    static constexpr float BLOCK_MOVE_SPEED_DEFAULT = 1.1f;  // units that the first frame of a way adds

private:
    float _initialSpeed = 0;
    float _currentVelocity = 0;
    long _landedFrame = -1;          // -1 while it moves
    float _movingTotalDuration = 0;  // since the way began
    float _movingTotalDistance = 0;
    float _movingCurrentFrameDistance = 0;
};
