#pragma once

#include <string_view>

// A stopwatch for developers: logs the milliseconds of all spans measured so far.
namespace Watch {

void Start();
void Stop(std::string_view prefix = {});

}  // namespace Watch
