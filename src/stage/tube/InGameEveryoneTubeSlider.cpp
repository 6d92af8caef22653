/*
 * Shows used turns as a bar whose width grows towards MAX_WIDTH. Each change starts from the width
 * on display, even in the middle of a tween, so no count of turns is stored here.
 */
#include "stage/tube/InGameEveryoneTubeSlider.h"

#include <algorithm>

#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(InGameEveryoneTubeSlider);

void InGameEveryoneTubeSlider::Describe(Fields& field) { FIELDS(field, _slider); }

void InGameEveryoneTubeSlider::Init() {
    GetComponent<RectTransform>()->SetAnchoredPosition(BELOW_BOARD);
    SetSize(0, false);
}

void InGameEveryoneTubeSlider::KeepBetween(float left, float right) {
    RectTransform& place = *GetComponent<RectTransform>();
    // Back to the home place first, so that start does not depend on an earlier call.
    place.SetAnchoredPosition(BELOW_BOARD);
    const float unit = transform->Parent()->Scale().x, start = transform->Position().x;
    // The groove's two ends are worked out in world units and cut to the limits. At unit 1, start
    // 0 and limits 100 and 700 it begins at 100 with a scale of 600 / 856, about 0.7.
    const float from = std::max(start, left), to = std::min(start + GROOVE * unit, right);
    transform->SetPosition({from, transform->Position().y, transform->Position().z});
    transform->SetLocalScale({std::max(0.f, (to - from) / (GROOVE * unit)), 1, 1});
}

float InGameEveryoneTubeSlider::Width() const { return _slider->GetRect().Size().x; }

void InGameEveryoneTubeSlider::SetSize(float inSize, bool inTweenRequired) {
    RectTransform& bar = _slider->GetRect();
    const Vector2 size{inSize, bar.Size().y};
    Tween::Kill(bar);
    if (inTweenRequired) Tween::Size(bar, size, SLIDER_TWEEN_TIME);
    else bar.SetSize(size);
}

void InGameEveryoneTubeSlider::UpdateSlider(int inRemainTurn) {
    // Takes an equal share of the missing width: from 0 with 4 turns left 830 / 5 = 166, and with
    // 0 left all of it. The count has to be 0 or more.
    SetSize(Width() + (MAX_WIDTH - Width()) / float(inRemainTurn + 1), true);
}

void InGameEveryoneTubeSlider::Rewind(int inCount) {
    static constexpr float WIDTH_OF_TURN = 10;
    SetSize(std::max(0.0f, Width() - WIDTH_OF_TURN * float(inCount)), true);
}
