#pragma once

#include "server/CallArguments.h"

// The callback of a call that nobody has asked for. When that fails, the player reads nothing and stays where they are;
// it is made again another time.
struct UnseenAnswer {
    ServerCallback heard;

    void operator()(bool isSuccess) const { heard(isSuccess); }
};
