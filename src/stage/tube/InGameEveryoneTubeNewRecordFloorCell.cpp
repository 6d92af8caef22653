/*
 * Keeps a shelf's number of likes and writes it on its label; a number below 0 leaves the label
 * blank, yet Point still returns it.
 */
#include "stage/tube/InGameEveryoneTubeNewRecordFloorCell.h"

#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(InGameEveryoneTubeNewRecordFloorCell);

void InGameEveryoneTubeNewRecordFloorCell::Describe(Fields& field) { FIELDS(field, _txtPoint, _rectTransform); }

void InGameEveryoneTubeNewRecordFloorCell::SetText(int inPoint) {
    _point = inPoint;
    _txtPoint->SetText(inPoint < 0 ? "" : Text::Format("{0:N0}", inPoint));
}
