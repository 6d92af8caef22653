#pragma once

// The player has tapped the button for fast forward; a line of talk that waits for them goes on.
struct MessageFastForward {
    bool IsFastForward = false;
};
