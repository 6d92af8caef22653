#pragma once

// The way of a robot cleaner over the board.
struct CleanerRemovalInfo {
    bool hasPaint = false;  // it spreads paint as it goes
};
