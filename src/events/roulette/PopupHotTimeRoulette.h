#pragma once

// A wheel that may be spun at certain hours.
// Not built: roulette
class PopupHotTimeRoulette {
public:
    static int GetUsableEventId() { return -1; }  // the row with a spin left, or -1
};
