/*
 * Declares the item for a single day, which Attendance fills with a number and a status.
 */
#pragma once

#include "events/taro/Attendance.h"

class Image;
class Label;

// One day of an event.
class AttendanceItem : public QORBehaviour {
public:
    void SetDay(int day);  // from 1
    void SetAttend(Attendance::Status status);

    void Describe(Fields& field) override;

private:
    Ref<Image> background, o, x;
    Ref<Label> text;
};
