#pragma once

#include <string>

#include "engine/values/DateTime.h"

class Fields;
class Json;

namespace ServerDatas {

// The player's part in the event that gives a card each day.
struct TaroInfo {
    std::string user_id, race_id;
    std::string taro_final_reward;  // "" until they have had it
    std::string time_zone;          // whole hours, by which their days begin
    std::string created;

    void Describe(Fields& field);
};

// One of their cards.
struct TaroCard {
    int id = 0;  // its key in Statics::taro_card
    std::string received_date;

    bool IsReceived() const;
    // The day of that date in the time zone that taro_info had when the card came. "Never" without a date.
    DateTime Date() const { return _date; }

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    DateTime _date;
};

}  // namespace ServerDatas
