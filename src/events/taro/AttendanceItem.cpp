/*
 * Draws one day: its number within a translated text, and the mark for its status.
 */
#include "events/taro/AttendanceItem.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

COMPONENT(AttendanceItem);

void AttendanceItem::Describe(Fields& field) { FIELDS(field, background, o, x, text); }

void AttendanceItem::SetDay(int day) {
    // Day 3 puts "3" where the text says [day], so each language can place the number freely.
    text->SetText(Text::Replace(ProjectExtensions::Locale("ATTEND_DATE"), "[day]", Text::From(day)));
}

void AttendanceItem::SetAttend(Attendance::Status status) {
    constexpr Color disableColor{0.5f, 0.5f, 0.5f, 1}, enableColor;
    // Both marks are set at each call, so nothing remains of an earlier status. None hides both
    // and keeps the normal colour.
    o->gameObject->SetActive(status == Attendance::Status::O);
    x->gameObject->SetActive(status == Attendance::Status::X);
    background->color = status == Attendance::Status::X ? disableColor : enableColor;
}
