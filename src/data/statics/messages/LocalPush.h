#pragma once

#include <string>

#include "engine/values/DateTime.h"

class Fields;
class Json;

namespace ServerStatics {

// A notification that the device plans for itself, at one time of day on some days of the week.
struct LocalPush {
    int id = 0;
    int push_id = 0;  // under which the device knows it
    int enabled = 0;
    std::string title_id, aos_msg_id, ios_msg_id;  // text keys
    std::string market, min_version, max_version;
    std::string week_days;     // "0,6" is Sunday and Saturday
    std::string send_time;     // "21:00:00"
    int timer_type = 0;        // below 1: its times are in the player's time zone
    int check_arrow_time = 0;  // from 1 on: the planner tests the moment against end_date too
    std::string inc_country, dec_country;
    std::string param;  // a condition for PushNotificationController::CheckLuaParam

    DateTime start_date, end_date;  // the end is not included

    bool CheckEnabled() const;
    DateTime GetCurrentEventTime(DateTime now, int dayOffset) const;  // its moment, so many days after today
    bool CheckEnableAtCurrentDay(DateTime now, int dayOffset) const;  // that moment is allowed, and still to come
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    std::string _start_date, _end_date;
};

}  // namespace ServerStatics
