#pragma once

#include "core/QORBehaviour.h"

class Animator;

// The button to the device's own game service. It folds out to its achievements and leaderboards once the player is
// signed in there.
class TopGameCenterUI : public QORBehaviour {
public:
    struct MessageFold {  // what lies below the buttons makes room
        bool isOpen = false;
    };

    void SetDefaultStatus();  // folded, at once
    void SetToggle(bool b);   // a fold under way turns round where it is
    bool IsOn() const { return _isOn; }
    void OnTouchToggle();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override { SetDefaultStatus(); }
    void Update() override;  // a press elsewhere folds it

private:
    Ref<Animator> _animator;
    Ref<Button> BTN_achievement, BTN_leaderBoard;
    bool _isOn = false;
};
