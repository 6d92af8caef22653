#include "ui/QORScrollBarExtention.h"

#include "engine/Math.h"
#include "engine/Time.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(QORScrollBarExtention);

void QORScrollBarExtention::Awake() { _canvasGroup = AddComponent<CanvasGroup>(); }

void QORScrollBarExtention::Show() {
    _currentShowTime = _showTime;
    _animated = true;
}

void QORScrollBarExtention::Update() {
    _currentShowTime -= float(Time::smooth);
    if (_currentShowTime <= 0) _animated = false;
    _canvasGroup->alpha = Clamp01(_canvasGroup->alpha + (_animated ? ALPHA_PER_FRAME : -ALPHA_PER_FRAME));
}

void QORScrollBarExtention::Describe(Fields& field) { FIELDS(field, _showTime); }
