#pragma once

#include <string>

class Fields;
class Json;

namespace ServerDatas {

// How many the player has of an item, or how long it lasts.
struct Item {
    int count = 0, item_id = 0;
    std::string expire_at;  // ms since 1970; of a timed item

    double expiredTime = 0;       // expire_at as a number
    double eventExpiredTime = 0;  // the end of the event that gave it, ms since 1970
    std::string inf_type;         // what it makes endless, as the table of items says

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

    void SetExpireTime(double time);
};

}  // namespace ServerDatas
