#pragma once

#include <string>

#include "core/routines/CoroutineStarter.h"
#include "ui/popup/PanelBase.h"

class Button;
class Label;
class RectTransform;
class Skeleton;

// The kneading machine of the Punch race beside a popup of the stage, with the time that is left. It leaves when the
// race is over.
class PunchMachinePanel : public PanelBase {
public:
    void Setup(int raceId);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    // For the player's power. Without an entrance there is only the animation that loops.
    struct Plan {
        std::string entrance, loop;
    };
    virtual Plan PlanFor(int power) const = 0;
    virtual float NotchOffset() const = 0;  // away from the edge of a screen with a notch

    void Awake() override;

private:
    Routine AnimateProcess(float delay);
    Routine Co_CheckTime();

    Ref<Button> BTN_push;
    Ref<Label> TXT_time;
    Ref<RectTransform> RT_root;
    Ref<Skeleton> machine;
    CoroutineStarter timer, _animation;
    Plan animationPlans;
};
