#include "ui/widgets/ButtonEventPlayer.h"

#include "core/listeners/ObserverManager.h"
#include "engine/interface/Selectable.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Parameters.h"
#include "sound/SoundManager.h"

COMPONENT(ButtonEventPlayer);

void ButtonEventPlayer::OnPointerDown(const PointerEvent&) {
    const auto control = GetComponent<Selectable>();
    if (control && !control->IsInteractable()) return;
    if (const auto animator = GetComponent<Animator>()) animator->SetTrigger("Pressed");
    SoundManager::Instance().Play(_buttonSoundData.clipName, _buttonSoundData.groupName);
    ObserverManager::it().Dispatch(EObserverEventKey::FOLD_PORTRAIT, {{"gameobject", Ref<GameObject>(gameObject)}});
}

// It may have been switched off in the middle of the movement.
void ButtonEventPlayer::OnDisable() { transform->SetLocalScale(1); }

void ButtonEventPlayer::SoundData::Describe(Fields& field) { FIELDS(field, groupName, clipName); }

void ButtonEventPlayer::Describe(Fields& field) { FIELDS(field, _buttonSoundData); }
