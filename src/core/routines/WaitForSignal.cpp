/*
 * Builds a wait that ends by signal or timeout and clears the flag in both cases.
 */
#include "core/routines/WaitForSignal.h"

#include "engine/Time.h"

Until WaitForSignal::Wait(float timeout) const {
    return Until([signal = _signal, timeout, elapsed = 0.0, frame = Time::frame]() mutable {
        // Adds time once a frame, however often it is asked.
        if (frame != Time::frame) elapsed += Time::delta;
        frame = Time::frame;
        if (!*signal && !(timeout > 0 && elapsed > timeout)) return false;
        *signal = false;
        return true;
    });
}
