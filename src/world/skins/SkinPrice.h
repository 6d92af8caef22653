#pragma once

#include <optional>
#include <string>

#include "events/EEventIds.h"

namespace ServerStatics {
struct WorldStructureSkinV2;
}

// What a skin costs: coins ("1:0:200"), or the points of the event that it belongs to ("30").
struct SkinPrice {
    explicit SkinPrice(const ServerStatics::WorldStructureSkinV2& skin);

    std::optional<EEventIds::ID> event;  // absent for coins
    std::string amountText;              // as the table has it
    int amount = 0;
    bool isFree = false;
};
