#pragma once

#include "ui/popup/QorPopup.h"

class Collider;

// A popup that hears of taps on its own collider.
class TouchDetectPopUp : public QorPopup {
protected:
    virtual void OnTouched(Vector2 /*screenPosition*/) {}

    void PostOpen() override;  // without that of QorPopup: the game below stays in view
    void Update() override;

private:
    bool CheckTouch(Vector2 screenPosition) const;

    bool _detectable = false;  // once it is open
    Ref<Collider> _collider;
};
