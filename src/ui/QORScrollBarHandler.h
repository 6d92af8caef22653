#pragma once

#include <vector>

#include "engine/interface/Pointer.h"
#include "engine/objects/Component.h"

class CanvasGroup;

// On a list: its scroll bars show while a finger moves it.
class QORScrollBarHandler : public Component, public IPointerDown, public IPointerUp, public IDrag {
public:
    void OnPointerDown(const PointerEvent&) override { _curWaitingTime = _waitingTime; }
    void OnPointerUp(const PointerEvent&) override { _curWaitingTime = 0; }
    void OnDrag(const PointerEvent&) override { _curWaitingTime = _waitingTime; }
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Update() override;

private:
    void SetAlpha(float alpha);

    std::vector<Ref<CanvasGroup>> _scrollBars;
    float _hanledAlphaValuePerSec = 5;
    float _minAlpha = 0, _maxAlpha = 1;
    float _waitingTime = 0.2f;  // seconds that they stay after the last movement
    float _curWaitingTime = 0;
    float _currentAlpha = 0;
};
