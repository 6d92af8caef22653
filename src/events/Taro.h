#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// A card a day, which brings luck until the next.
class Taro : public EventBaseSingleton<Taro> {
public:
    enum class CardID { None, HEART, CASH, CRAB, AXE, FERROW, SKUNK };

    static constexpr int EVENT_ID = PermanentEventExtension::TARO;
    CardID GetTodayCardID() const { return CardID::None; }
    float GetCardParam(CardID /*card*/) const { return 0; }
};

}  // namespace EventHelper
