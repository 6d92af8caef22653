#pragma once

// Where a block goes next; no cell when it stays.
struct SlidingCheckerResult {
    int dstIndex = -1;         // also a place outside, through which a warp takes it
    int movingDirection = -1;  // an EDirection

    bool IsSlidable() const { return movingDirection >= 0; }
};

// The rules by which blocks fall from cell to cell, as the board is right now.
namespace BlockSlidingChecker {

SlidingCheckerResult Check(int cell);  // straight on, else diagonally ahead
bool CheckSlidable(int from, int to);  // like CanSlideTo, and no block stands on the target
bool CanSlide(int from, int to);
bool CanSlideTo(int to);          // it is free for an arriving block
bool HasBlockComingTo(int cell);  // the next block of the way into it can come
int GetUpperIndex(int cell);      // against its gravity; can lie off the board

}  // namespace BlockSlidingChecker
