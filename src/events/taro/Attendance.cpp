/*
 * Numbers the day items and gives each its mark.
 */
#include "events/taro/Attendance.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/taro/AttendanceItem.h"

COMPONENT(Attendance);

void Attendance::Describe(Fields& field) { FIELDS(field, items); }

void Attendance::SetAttendance(const std::vector<Status>& attendStatus) {
    // Goes by the items, not the list: with 7 items and 3 statuses, days 4 to 7 get None.
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->SetDay(int(i) + 1);
        items[i]->SetAttend(i < attendStatus.size() ? attendStatus[i] : Status::None);
    }
}
