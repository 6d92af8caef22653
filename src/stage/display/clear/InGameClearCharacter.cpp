#include "stage/display/clear/InGameClearCharacter.h"

#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

COMPONENT(InGameClearCharacter);

void InGameClearCharacter::Describe(Fields& field) { FIELDS(field, RT_root, _skeleton, _sound); }

void InGameClearCharacter::Init() {
    _place = GetComponent<RectTransform>()->AnchoredPosition();
    transform->SetLocalPosition({PARKED_X, 0, 0});
}

// It takes its place once the leap has begun, below the screen.
Routine InGameClearCharacter::Co_Display(float delay) {
    co_await Seconds(delay);
    if (!_sound.empty()) SoundManager::Instance().PlaySFX(_sound);
    _skeleton->Play("in");
    _skeleton->Queue("idle1", true);
    co_await Seconds(0.1);
    GetComponent<RectTransform>()->SetAnchoredPosition(_place);
    OnArrived();
}

void InGameClearCharacter::DisplayDisappear(float tweenTime) {
    Tween::MoveAnchored(*RT_root, {RT_root->AnchoredPosition().x, GONE_Y}, tweenTime).Ease(EEase::IN_CUBIC);
}
