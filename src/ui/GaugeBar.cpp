#include "ui/GaugeBar.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "ui/QORBitmapFont.h"

COMPONENT(GaugeBar);

void GaugeBar::Awake() {
    const auto bar = GetComponent<RectTransform>();
    if (_gaugeInner && bar) {
        const RectTransform& fill = _gaugeInner->GetRect();
        const Vector2 picture = _gaugeInner->sprite ? _gaugeInner->sprite->Size() : Vector2();
        const Vector2 empty = picture - bar->Size() + fill.OffsetMin(), full = fill.OffsetMax();
        const bool isHorizontal = _scrollDir == EScrollDirection::Horizontal;
        _innerGaugeMinWidth = isHorizontal ? empty.x : empty.y;
        _innerGaugeMaxWidth = isHorizontal ? full.x : full.y;
    }
    Reset();
}

void GaugeBar::UpdateGauge(float ratio) {
    if (!_gaugeInner) return;
    _currentRatio = Clamp01(ratio);
    _gaugeInner->gameObject->SetActive(_currentRatio > 0);
    RectTransform& fill = _gaugeInner->GetRect();
    Vector2 corner = fill.OffsetMax();
    (_scrollDir == EScrollDirection::Horizontal ? corner.x : corner.y) =
        Lerp(_innerGaugeMinWidth, _innerGaugeMaxWidth, _currentRatio);
    fill.SetOffsets(fill.OffsetMin(), corner);
    if (const auto call = frameCallback) call(_currentRatio);
}

void GaugeBar::SetGauge(float ratio, bool animated, const std::string& caption, Callback onSet) {
    _animating = animated;
    _callback = onSet;
    if (animated) {
        _resultRatio = Clamp01(ratio);
        if (const auto call = frameCallback) call(_currentRatio);
    } else {
        UpdateGauge(ratio);
        if (onSet) onSet(_currentRatio);
    }
    if (_gaugeBarText) _gaugeBarText->SetText(caption);
    if (_gaugeBarBitmapText) _gaugeBarBitmapText->SetText(caption);
}

std::string GaugeBar::ShowStep(int step, int maxSteps, const std::string& message, bool animated, Callback onSet) {
    const bool counts = step != 0 && maxSteps != 0;
    const std::string caption =
        counts ? Text::Format("{0} <color=#FFFFFF>({1}/{2})</color>", message, step, maxSteps) : message;
    SetGauge(counts ? float(step) / float(maxSteps) : 0, animated && counts, caption, std::move(onSet));
    return caption;
}

void GaugeBar::Update() {
    if (!_animating) return;
    UpdateGauge(Lerp(_currentRatio, _resultRatio, std::min(1.0f, float(Time::smooth) * _gaugeSpeed)));
    if (std::abs(_currentRatio - _resultRatio) >= NEAR_ENOUGH) return;
    _animating = false;
    if (const auto call = _callback) call(_currentRatio);  // it may set the gauge again
}

bool GaugeBar::TextEnabled() const {
    if (_gaugeBarText) return _gaugeBarText->gameObject->IsActiveSelf();
    return _gaugeBarBitmapText && _gaugeBarBitmapText->gameObject->IsActiveSelf();
}

void GaugeBar::SetTextEnabled(bool enabled) {
    if (_gaugeBarText) _gaugeBarText->gameObject->SetActive(enabled);
    if (_gaugeBarBitmapText) _gaugeBarBitmapText->gameObject->SetActive(enabled);
}

void GaugeBar::Describe(Fields& field) {
    FIELDS(field, _gaugeInner, _scrollDir, _gaugeSpeed, _gaugeBarText, _gaugeBarBitmapText);
}
