#pragma once

#include <string>

// Published when the device changes something by itself, before the server hears of it. A journey keeps a book of them
// (tools/journey/DeviceBook.h); in a player's game nobody listens.
struct MessageGoodsChanged {
    std::string entry;  // as in the offline log: "action:goods:item:result:change:time"
};
struct MessageFlagChanged {
    std::string key, before, now;
};
