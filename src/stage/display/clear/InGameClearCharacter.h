#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class RectTransform;
class Skeleton;

// One of those who leap into the celebration of a cleared stage and stay to cheer. Its template says where it stands
// and what it shouts; Quenby and Tobble, who bring something along, have classes of their own.
class InGameClearCharacter : public QORBehaviour {
public:
    virtual void Init();  // it waits off the screen
    virtual void Clear() {}
    void Display(float delay) { StartRoutine(Co_Display(delay)); }
    virtual void DisplayDisappear(float tweenTime);

    void Describe(Fields& field) override;

protected:
    virtual void OnArrived() {}

    Ref<RectTransform> RT_root;
    Ref<Skeleton> _skeleton;
    Vector2 _place;  // its anchored position on the screen

private:
    static constexpr float PARKED_X = 3000, GONE_Y = -550;

    Routine Co_Display(float delay);

    std::string _sound;
};
