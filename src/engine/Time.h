#pragma once

// The clocks. All of them hold one value for the whole frame.
namespace Time {

inline double delta = 0;   // scaled seconds of this frame, 0 while frozen
inline double smooth = 0;  // the same, smoothed: falling blocks move by it
inline double real = 0;    // seconds since the start, never scaled, suspension included
inline double scene = 0;   // scaled seconds since the scene was loaded
inline long frame = 0;
inline double scale = 1;  // 0 freezes the game, 3 or 10 is the fast forward

inline constexpr double LONGEST_FRAME = 1.0 / 3;  // a stall counts as this much game time

// Whether a wait or a motion of so many seconds is over. One rule for all, so that what begins together
// and lasts equally long ends in the same frame.
inline bool Reached(double elapsed, double seconds) { return elapsed >= seconds - 1e-6; }

// Moves all clocks on by one frame of so many real seconds.
void Advance(double seconds, bool driven);
void Reset();

}  // namespace Time
