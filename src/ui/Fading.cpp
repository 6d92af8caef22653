#include "ui/Fading.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/objects/GameObject.h"

void Fading::Show(GameObject& control, double seconds) {
    const auto look = control.GetOrAddComponent<CanvasGroup>();
    Tween::Kill(*look);
    if (!control.IsActiveSelf()) look->alpha = 0;
    look->blocksTouches = true;
    control.SetActive(true);
    if (seconds <= 0) look->alpha = 1;
    else if (look->alpha < 1) Tween::Fade(*look, 1, seconds);
}

void Fading::Hide(GameObject& control, double seconds) {
    if (!control.IsActiveSelf()) return;
    const auto look = control.GetOrAddComponent<CanvasGroup>();
    Tween::Kill(*look);
    look->blocksTouches = false;
    // Whoever switches it on again by hand finds it whole.
    Tween fade = Tween::Fade(*look, 0, seconds).OnComplete([&control, &look = *look] {
        control.SetActive(false);
        look.alpha = 1;
        look.blocksTouches = true;
    });
    if (seconds <= 0) fade.Complete();
}

void Fading::Set(GameObject& control, bool isShown, double seconds) {
    if (isShown) Show(control, seconds);
    else Hide(control, seconds);
}
