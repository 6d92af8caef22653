/*
 * Shows Tamsin beside the board, from her entrance to her throw or her leaving. Show brings her in
 * and lets her idle. Activate plays the throw and reports twice, at the throw itself and when she
 * is gone. Dismiss sends her off without a throw, and _isThrowing keeps it from cutting one short.
 */
#include "stage/items/tamsin/InGameItemTamsinCharacter.h"

#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

COMPONENT(InGameItemTamsinCharacter);

void InGameItemTamsinCharacter::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameItemTamsinCharacter::Init() {
    // Activate depends on this event: without it onThrow would never be called.
    _skeleton->RequireEvent(THROW_EVENT, LABEL_NAME_EXPLODE);
    Clear();
}

// The player may move again before the board has come to rest.
void InGameItemTamsinCharacter::Show() {
    if (gameObject->IsActiveSelf()) return;
    gameObject->SetActive(true);
    _skeleton->Play(LABEL_NAME_IN);
    _skeleton->Queue(LABEL_NAME_IDLE, true);
    SoundManager::Instance().PlaySFX("Item_Tamsin_Support_In");
}

void InGameItemTamsinCharacter::Activate(std::function<void()> onThrow, std::function<void()> onGone) {
    gameObject->SetActive(true);
    _isThrowing = true;
    // She is hidden and no longer throwing by the time onGone runs.
    const auto leave = [this, onGone](const std::string&) {
        Hide();
        onGone();
    };
    _skeleton->Play(LABEL_NAME_EXPLODE, false, leave, [onThrow](const std::string& event) {
        if (event == THROW_EVENT) onThrow();
    });
    SoundManager::Instance().PlaySFX("Item_Tamsin_Support_Active");
}

void InGameItemTamsinCharacter::Dismiss() {
    if (_isThrowing || !gameObject->IsActiveSelf()) return;
    // She stays active until the movement ends, and only then is hidden.
    Tween::MoveLocalY(*transform, LEAVING_Y, LEAVING_TIME).Ease(EEase::IN_BACK).OnComplete([this] { Hide(); });
}

void InGameItemTamsinCharacter::Hide() {
    _isThrowing = false;
    gameObject->SetActive(false);
}

void InGameItemTamsinCharacter::Clear() {
    Hide();
    _skeleton->Clear();
}

Vector2 InGameItemTamsinCharacter::GetSummonItemPosition() const { return _skeleton->BonePosition("hand"); }
