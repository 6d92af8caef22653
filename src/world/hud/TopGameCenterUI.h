#pragma once

#include "core/QORBehaviour.h"

class Animator;

// The button to the device's own game service. It folds out to its achievements and leaderboards once the player is
// signed in there.
class TopGameCenterUI : public QORBehaviour {
public:
    void SetDefaultStatus();  // folded, at once
    void SetToggle(bool b);   // a fold under way turns round where it is
    void OnTouchToggle();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override { SetDefaultStatus(); }

private:
    Ref<Animator> _animator;
    Ref<Button> BTN_achievement, BTN_leaderBoard;
    bool _isOn = false;
};
