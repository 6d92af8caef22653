/*
 * Plays the background's skeleton animations and turns taps on its props into animations and
 * sounds. All requests pass through Display, which drops them while an animation marked as mustEnd
 * is playing; when one that doesn't loop completes, the idle animation takes over. Update finds
 * the tapped prop, and DisplayTouchAnimation counts quick taps on it to choose between the two
 * reactions.
 */
#include "puzzle/board/background/InGameBGMotion.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Pointer.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "engine/objects/Collider.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "sound/SoundManager.h"

COMPONENT(InGameBGMotion);

namespace {

struct PropSound {
    int background;
    bool isFirstProp;  // number 0; all others share theirs
    const char* touch;
    const char* multipleTouch;
    unsigned multipleTouchDelay;  // milliseconds
};
// A background without rows here answers taps silently.
constexpr PropSound PROP_SOUNDS[] = {
    {InGameBGPainter::BG_ID_WORLD_1_AREA_1, true, "EasterEgg_BallBounce", "EasterEgg_BallShoot", 500},
    {InGameBGPainter::BG_ID_WORLD_1_AREA_1, false, "EasterEgg_TrashCanTap", "EasterEgg_TrashCanOpen", 0},
    {InGameBGPainter::BG_ID_WORLD_1_AREA_2, true, "EasterEgg_AxeSqueak", "EasterEgg_AxeSplit", 400},
    {InGameBGPainter::BG_ID_WORLD_1_AREA_2, false, "EasterEgg_LanternShake", "EasterEgg_LanternFire", 0},
    {InGameBGPainter::BG_ID_WORLD_2_AREA_1, true, "EasterEgg_LeavesRustle", "EasterEgg_AppleDrop", 0},
    {InGameBGPainter::BG_ID_WORLD_2_AREA_1, false, "EasterEgg_HiveTap", "EasterEgg_BeesFly", 0},
};

std::string LabelOf(const char* animation, int number) { return Text::Format("{0}_{1}", animation, number); }

}  // namespace

void InGameBGMotion::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameBGMotion::Awake() {
    // Without a skeleton or its data the list of labels stays empty. Display then finds no label
    // and returns before it uses _skeleton.
    const Ref<SkeletonData> data = _skeleton ? _skeleton->GetData() : nullptr;
    if (data) _availableAniLabels = data->AnimationNames();
}

void InGameBGMotion::Update() {
    // Decided when the touch begins and kept until it ends, so a touch that starts on a button and
    // is released over a prop does nothing.
    if (Input::PointerPressed()) _isPressed = !Pointers::ControlAt(Input::PointerPosition());
    if (!Input::PointerReleased() || !_isPressed) return;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    if (const Ref<Collider> hit = Collider::At(camera->ScreenToWorld(Input::PointerPosition())))
        DisplayTouchAnimation(GetClickedObjectId(hit->gameObject->name));
}

int InGameBGMotion::GetClickedObjectId(std::string_view colliderName) {
    // "prop_12" gives 12. Without an underscore rfind returns npos, which plus 1 is 0, so the
    // whole name is tried as a number.
    return Text::ParseInt(colliderName.substr(colliderName.rfind('_') + 1)).value_or(-1);
}

void InGameBGMotion::SetSkin(std::string_view name) {
    if (_skeleton) _skeleton->SetSkin(name);
}

void InGameBGMotion::Display(std::string_view label, bool loops, bool mustEnd) {
    if (_isDisplaying || std::ranges::find(_availableAniLabels, label) == _availableAniLabels.end()) return;
    // A looping animation reports no end, so one that is shown with mustEnd holds off others until
    // Clear.
    _isDisplaying = mustEnd;
    _playingLabel = label;
    if (loops) _skeleton->Play(label, true);
    else _skeleton->Play(label, false, [this](const std::string& completed) { OnCompleted(completed); });
}

void InGameBGMotion::OnCompleted(const std::string& label) {
    // The end of an animation that has been replaced since must not release the lock of its
    // successor.
    if (label != _playingLabel) return;
    _playingLabel.clear();
    // Has to come before DisplayIdle, which would be dropped while this is set.
    _isDisplaying = false;
    DisplayIdle();
}

void InGameBGMotion::DisplayShakeAnimation(int kind) {
    if (kind >= 0) Display(LabelOf(ANI_SHAKE, kind), false, true);
}

void InGameBGMotion::DisplayTouchAnimation(int prop) {
    if (prop < 0) return;
    // The second is measured from the last tap, not from the first, so a slow series can go on for
    // longer.
    const bool goesOn = prop == _lastTouchObjectId && Time::scene - _lastTouchObjectTime <= MULTIPLE_TOUCH_TIME;
    _lastTouchObjectTime = Time::scene;
    if (!goesOn) {
        if (_isDisplaying) return;
        _lastTouchObjectId = prop;
        _lastTouchObjectCount = 0;
    }
    const std::string touch = LabelOf(ANI_TOUCH, prop), multipleTouch = LabelOf(ANI_MULTIPLE_TOUCH, prop);
    // Taps 1 to 4 play the touch animation, or are just counted while one that must end is
    // playing. The fifth sets off the other reaction.
    if (++_lastTouchObjectCount < MULTIPLE_TOUCH_COUNT) {
        if (_isDisplaying) return;
        Display(touch, false, true);
        return DisplaySound(prop, false);
    }
    // Starts again at 1 rather than 0, so four more taps are enough for the next time.
    _lastTouchObjectCount = 1;
    if (_playingLabel == multipleTouch) return;
    if (_playingLabel == touch) _isDisplaying = false;  // it may be cut short
    Display(multipleTouch, false, true);
    DisplaySound(prop, true);
}

void InGameBGMotion::DisplaySound(int prop, bool isMultipleTouch) {
    const int background = InGameBGPainter::GetBgEpisodeId();
    for (const PropSound& sound : PROP_SOUNDS) {
        // Prop 0 matches the first row of its background, and props 1, 2 and so on share the
        // second.
        if (sound.background != background || sound.isFirstProp != (prop == 0)) continue;
        if (isMultipleTouch) SoundManager::Instance().PlaySFX(sound.multipleTouch, sound.multipleTouchDelay);
        else SoundManager::Instance().PlaySFX(sound.touch);
    }
}
