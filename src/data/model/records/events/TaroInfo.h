#pragma once

#include <string>

#include "data/Clocks.h"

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

// The clock of the cards. Its zone is the one in which the player first saw those of this round, wherever they are now.
struct CardClock {
    static DateTime Now();
    static TimeBy<CardClock> At(ServerTime time);
};
using CardTime = TimeBy<CardClock>;

// One of their cards.
struct TaroCard {
    int id = 0;  // its key in Statics::taro_card
    std::string received_date;

    bool IsReceived() const;
    CardTime Date() const { return CardTime(_date); }  // the day on which it came; "never" without a date

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    DateTime _date;
};

}  // namespace ServerDatas
