#pragma once

#include "engine/interface/Pointer.h"
#include "engine/interface/PointerEnter.h"
#include "engine/objects/Component.h"

class Button;

// Makes a button grow while a finger is on it, in the place of its usual pressed look.
class AgeGateUI_ButtonScaler : public Component,
                               public IPointerDown,
                               public IPointerUp,
                               public IPointerEnter,
                               public IPointerExit {
public:
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerEnter(const PointerEvent&) override { PlayButtonDownAnimation(); }
    void OnPointerExit(const PointerEvent&) override { PlayButtonUpAnimation(); }
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void PlayButtonDownAnimation() { Play(1, _scale); }
    void PlayButtonUpAnimation() { Play(_scale, 1); }
    void Play(float from, float to);
    void StopAniCo() { _aniCo.Stop(); }
    Routine Co_ChangeScale(float from, float to);
    void ScaleTo(float factor);

    Ref<Button> _button;  // the one on this object or below it, when the template names none
    bool _useAni = true;
    float _scale = 1.1f;
    float _playTime = 0.1f;  // seconds

    Vector3 _orgScale{1, 1, 1};
    bool _isPressed = false;
    RoutineHandle _aniCo;
};
