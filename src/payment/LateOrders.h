#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Single.h"

namespace ServerStatics {
struct Payment;
}

// The player has just read what came late. Whoever sells something shows anew what is still to be had.
struct MessageLateOrders {
    std::vector<int> payments;  // rows of the table "payment"
};

// Purchases of earlier times whose goods have come only now, by the store or by card. They wait here until the player
// can be told of all at once.
class LateOrders {
public:
    static LateOrders& Instance() { return Single<LateOrders>(); }

    void Add(const ServerStatics::Payment* payment);  // null for one that the shop no longer has
    bool IsEmpty() const { return _names.empty(); }

    void Tell(std::function<void()> onRead = {});  // above the loading layer; at once when there is nothing to tell

private:
    std::vector<std::string> _names;
    std::vector<int> _payments;
};
