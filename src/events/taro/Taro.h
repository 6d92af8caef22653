#pragma once

#include "events/UnbuiltEvent.h"

// Not built: taro
namespace EventHelper {

// A card a day, which brings luck until the next.
class Taro : public UnbuiltEvent<Taro> {
public:
    enum class CardID { None, HEART, CASH, CRAB, AXE, FERROW, SKUNK };

    static constexpr int EVENT_ID = PermanentEventExtension::TARO;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "taro", "taro_reward_time", 24};
    void CheckTodayCardID() {}
    CardID GetTodayCardID() const { return CardID::None; }
    CardID GetYesterdayCardID() const { return CardID::None; }
    int CheckedDate() const {
        return 1;
    }  // day of the year when the cards were looked at; no heart grows while it is 0
    float GetCardParam(CardID /*card*/) const { return 0; }
    bool CheckBookmark() const { return false; }
    // Of what a card gives more: its parameter on its day, else the usual number.
    int GetCountToday(CardID card, int usual) const {
        return GetTodayCardID() == card ? int(GetCardParam(card)) : usual;
    }
};

}  // namespace EventHelper
