/*
 * Makes lamps blink along the four edges of the screen. Display starts an endless routine that
 * lays the pictures along the camera's view and swaps them every half second, until Hide stops it.
 */
#include "stage/tube/EveryoneTubeInGameHiddenEffect.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(EveryoneTubeInGameHiddenEffect);

void EveryoneTubeInGameHiddenEffect::Describe(Fields& field) {
    FIELDS(field, _topImages, _rightImages, _bottomImages, _leftImages);
}

void EveryoneTubeInGameHiddenEffect::Display() {
    gameObject->SetActive(true);
    // Without this a second Display would leave two routines running, each switching the same
    // pictures at its own time.
    _coroutine.Stop();
    _coroutine = StartRoutine(Co_Display());
}

void EveryoneTubeInGameHiddenEffect::Hide() {
    _coroutine.Stop();
    gameObject->SetActive(false);
}

Routine EveryoneTubeInGameHiddenEffect::Co_Display() {
    static constexpr float PHASE = 0.5f;  // seconds
    // Goes 0, 1, 0, 1. A picture after the second on a side would stay hidden, and an empty side
    // is passed over.
    for (std::size_t shown = 0;; shown = 1 - shown) {
        FitToScreen();
        for (const Side* side : {&_topImages, &_rightImages, &_bottomImages, &_leftImages})
            for (std::size_t i = 0; i < side->size(); ++i) (*side)[i]->SetVisible(i == shown);
        co_await Seconds(PHASE);
    }
}

// The window may change its shape meanwhile.
void EveryoneTubeInGameHiddenEffect::FitToScreen() {
    static constexpr float WIDTH = 32;
    const Rect view = Camera::Main()->View();
    // Positions are centres, so each strip lies half its width inside the edge: a view from 0 to
    // 1000 puts the left one at 16 and the right one at 984.
    const float left = view.x + WIDTH / 2, right = view.x + view.width - WIDTH / 2;
    const float bottom = view.y + WIDTH / 2, top = view.y + view.height - WIDTH / 2;
    const Vector2 middle{view.x + view.width / 2, view.y + view.height / 2};
    const auto lay = [](const Side& side, Vector2 place, Vector2 size) {
        for (const Ref<SpriteRenderer>& image : side) {
            // Keeps the picture's own depth; only its place on the screen changes.
            image->transform->SetPosition({place.x, place.y, image->transform->Position().z});
            image->size = size;
        }
    };
    lay(_topImages, {middle.x, top}, {view.width, WIDTH});
    lay(_bottomImages, {middle.x, bottom}, {view.width, WIDTH});
    lay(_leftImages, {left, middle.y}, {WIDTH, view.height});
    lay(_rightImages, {right, middle.y}, {WIDTH, view.height});
}
