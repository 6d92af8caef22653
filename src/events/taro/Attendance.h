#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class AttendanceItem;

// The days of an event, each with a mark for what the player did on it.
class Attendance : public QORBehaviour {
public:
    enum class Status { None, O, X };  // still ahead, was there, missed

    void SetAttendance(const std::vector<Status>& attendStatus);  // days beyond the list are still ahead

    void Describe(Fields& field) override;

private:
    std::vector<Ref<AttendanceItem>> items;
};
