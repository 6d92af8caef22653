#pragma once

#include <functional>
#include <memory>

// Water comes and goes in all cells at once. Each cell calls what this gives, and the last one makes the call.
inline std::function<void()> WaterCountdown(size_t cells, std::function<void()> onAllDone) {
    return [left = std::make_shared<size_t>(cells), onAllDone = std::move(onAllDone)] {
        if (--*left == 0 && onAllDone) onAllDone();
    };
}
