#pragma once

#include <functional>

// Calls that belong to the next frame: answers of other threads, and every callback that must not run inside the
// call that asked for it.
namespace MainThread {

// From any thread. Calls run in the order in which they were posted.
void Post(std::function<void()> call);

// The frame loop calls this first in each frame. What a call posts runs a frame later.
void Deliver();

void Reset();  // forgets what was posted

}  // namespace MainThread
