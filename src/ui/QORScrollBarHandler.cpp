#include "ui/QORScrollBarHandler.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(QORScrollBarHandler);

void QORScrollBarHandler::Awake() { SetAlpha(_minAlpha); }

void QORScrollBarHandler::SetAlpha(float alpha) {
    _currentAlpha = alpha;
    for (const auto& bar : _scrollBars)
        if (bar) bar->alpha = alpha;
}

void QORScrollBarHandler::Update() {
    const float seconds = float(Time::smooth), step = _hanledAlphaValuePerSec * seconds;
    if (_curWaitingTime > 0 && _currentAlpha < _maxAlpha) SetAlpha(std::min(_currentAlpha + step, _maxAlpha));
    if (_currentAlpha == _maxAlpha) _curWaitingTime -= seconds;
    if (_curWaitingTime <= 0 && _currentAlpha > _minAlpha) SetAlpha(std::max(_currentAlpha - step, _minAlpha));
}

void QORScrollBarHandler::Describe(Fields& field) {
    FIELDS(field, _scrollBars, _hanledAlphaValuePerSec, _minAlpha, _maxAlpha, _waitingTime);
}
